import { $showErrorLog } from './log'

/** Plays a sound file at once, over any that still sounds. */
export function playSound(address: string) {
  new Audio(address).play().catch((error) => $showErrorLog('sound not played', String(error)))
}

let context: AudioContext | undefined
const analysers = new Set<AnalyserNode>()

/** Reports how loud a stream is, from 0 to 1, ten times a second. Returns a function that stops the reports. */
export function measureLoudness(stream: MediaStream, onMeasure: (loudness: number) => void) {
  // All streams share one context, since phones can only run a few.
  const shared = (context ??= new AudioContext())
  const analyser = shared.createAnalyser()
  analysers.add(analyser)
  const samples = new Float32Array(analyser.fftSize)
  let track: MediaStreamTrack | undefined
  let source: AudioNode | undefined

  function measure() {
    // The audio track may arrive later than the video.
    if (track !== stream.getAudioTracks()[0]) {
      source?.disconnect()
      track = stream.getAudioTracks()[0]
      source = track && shared.createMediaStreamSource(new MediaStream([track]))
      source?.connect(analyser)
    }
    analyser.getFloatTimeDomainData(samples)
    onMeasure(Math.max(...samples))
  }
  const timer = setInterval(measure, 100)

  return () => {
    clearInterval(timer)
    source?.disconnect()
    analysers.delete(analyser)
    if (analysers.size) return
    void shared.close()
    context = undefined
  }
}
