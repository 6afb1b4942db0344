import type { Handlers } from '../reply.ts'
import { ok } from '../reply.ts'

/** What lets a phone into a room of the real-time service. Here nobody checks the signature. */
const roomPass = (roomId: string | number, userId: string) => ({
  trtcAppId: '1400000001',
  trtcUserId: userId,
  trtcSign: `sample-signature-${roomId}-${userId}`,
  trtcRoomId: roomId,
})

// Calls from door stations, cameras and alarms.
export const intercom: Handlers = {
  '/accCallRecord/app/getCallPass': ({ user, params }) => ok(roomPass(params.roomId!, user.id)),
}
