import { expect, test, vi } from 'vitest'
import { readPicture, withoutNotes } from './pictures'

const part = (kind: number, ...bytes: number[]) => [0xff, kind, 0, bytes.length + 2, ...bytes]
const letters = (text: string) => [...text].map((letter) => letter.charCodeAt(0))
const notes = (...tiff: number[]) => part(0xe1, ...letters('Exif'), 0, 0, ...tiff, ...letters('22.5N 114.1E'))
const lyingOnItsSide = [73, 73, 42, 0, 8, 0, 0, 0, 1, 0, 0x12, 1, 3, 0, 1, 0, 0, 0, 6, 0, 0, 0, 0, 0, 0, 0]
const tables = part(0xdb, 1, 2, 3)
const pixels = [0xff, 0xda, 0, 2, 9, 9, 9, 0xff, 0xd9]

test.each([
  ['and keeps its orientation', notes(...lyingOnItsSide), 6],
  ['whose Exif data is invalid', notes(77, 77, 0, 42, 255, 0, 0, 0), 1],
])('removes the location from a photo %s', async (_, noted, turn) => {
  const photo = new Blob([new Uint8Array([0xff, 0xd8, ...noted, ...tables, ...pixels])])
  const bytes = [...new Uint8Array(await (await withoutNotes(photo)).arrayBuffer())]
  expect(String.fromCharCode(...bytes)).not.toContain('114.1E')
  expect(bytes.slice(-tables.length - pixels.length)).toEqual([...tables, ...pixels])
  expect(bytes[31]).toBe(turn)
})

test('reads a video inside the iPhone app, where only an answer to a range has a status', async () => {
  vi.stubGlobal('fetch', async (_: string, { headers }: RequestInit) =>
    headers ? new Response('video', { status: 206 }) : Response.error(),
  )
  const video = await readPicture('capacitor://localhost/_capacitor_file_/video.mov')
  expect(await video.text()).toBe('video')
})
