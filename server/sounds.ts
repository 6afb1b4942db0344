// The sound of an opening door: two short tones, as a WAV file.

const rate = 8000
const tones = [660, 880]
const length = rate * 0.15

function chime() {
  const samples = Buffer.from(
    tones.flatMap((pitch) =>
      Array.from(
        { length },
        (_, at) => 128 + 60 * (1 - at / length) * Math.sin((2 * Math.PI * pitch * at) / rate),
      ),
    ),
  )
  const head = Buffer.alloc(44)
  head.write('RIFF')
  head.writeUInt32LE(36 + samples.length, 4)
  head.write('WAVEfmt ', 8)
  // The format: PCM, mono, 8 bits per sample.
  for (const [at, value] of [16, 0x10001, rate, rate, 0x80001].entries())
    head.writeUInt32LE(value, 16 + 4 * at)
  head.write('data', 36)
  head.writeUInt32LE(samples.length, 40)
  return Buffer.concat([head, samples])
}

export function playedSound({ pathname }: URL) {
  if (!/^\/app\/[\w/-]+\.wav$/.test(pathname)) return
  return new Response(new Uint8Array(chime()), { headers: { 'content-type': 'audio/wav' } })
}
