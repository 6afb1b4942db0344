// Simulates the real-time service where the phone is simulated: a visitor stands in front of a station's camera. Tests
// and the browser's console choose what happens in the next call:
//
//   simulatedStation.plays = 'answers'         the station joins and stays
//   simulatedStation.plays = 'drops out'       … and is gone after a few seconds
//   simulatedStation.plays = 'never comes'
//   simulatedStation.plays = 'brings a third'  … who joins right after it
import type { JoinRoom } from './videoRoom'

export const simulatedStation = {
  plays: 'answers' as 'answers' | 'drops out' | 'never comes' | 'brings a third',
  /** How long the station takes to join, in ms. */
  delay: 800,
}
Object.assign(globalThis, { simulatedStation })

/** Draws a porch, a visitor who moves a little, and the time of day. */
function draw(context: CanvasRenderingContext2D) {
  const { width, height } = context.canvas
  const now = new Date()
  const sway = Math.sin(now.getTime() / 700) * 6
  const shape = (colour: string, path: () => void) => {
    context.fillStyle = colour
    context.beginPath()
    path()
    context.fill()
  }
  shape('#8fa3b5', () => context.rect(0, 0, width, height))
  shape('#6d7f90', () => context.rect(0, height * 0.78, width, height))
  shape('#56697a', () => context.rect(width * 0.08, height * 0.12, width * 0.26, height * 0.66))
  shape('#2f4858', () => context.ellipse(width / 2 + sway, height, width * 0.3, height * 0.36, 0, 0, 7))
  shape('#e8b793', () => context.arc(width / 2 + sway, height * 0.5, width * 0.13, 0, 7))
  shape('#3a2c27', () => context.arc(width / 2 + sway, height * 0.47, width * 0.135, Math.PI, 0))
  context.fillStyle = '#fff'
  context.font = '20px monospace'
  context.fillText(now.toLocaleTimeString('zh-CN'), 16, height - 20)
}

function filmVisitor() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 360, height: 640 })
  const context = canvas.getContext('2d')!
  draw(context)
  const timer = setInterval(draw, 100, context)
  return { stream: canvas.captureStream(10), stop: () => clearInterval(timer) }
}

const joinRoom: JoinRoom = async ({ roomID }, { userJoined, userLeft, streamAdded, streamRemoved }) => {
  const { plays, delay } = simulatedStation
  const station = `station-${roomID}`
  let film: ReturnType<typeof filmVisitor> | undefined
  const timers: ReturnType<typeof setTimeout>[] = []
  const after = (time: number, step: () => void) => timers.push(setTimeout(step, time))

  if (plays !== 'never comes')
    after(delay, () => {
      film = filmVisitor()
      userJoined(station)
      streamAdded(station, film.stream)
    })
  if (plays === 'brings a third')
    after(delay + 500, () => {
      userJoined('third')
      streamAdded('third', film!.stream)
    })
  if (plays === 'drops out')
    after(delay + 4000, () => {
      film!.stop()
      streamRemoved(station)
      userLeft(station)
    })

  return {
    send() {},
    leave() {
      timers.forEach(clearTimeout)
      film?.stop()
    },
    pictures: { encode() {}, beautify() {}, turn() {}, takeSmall() {} },
  }
}

export default joinRoom
