// What a member of staff tells of an alarm: in words, with a photo, perhaps a video and the place.
import { ask, noAnswer, notSignedIn } from '@/request'
import { isReported } from './cameraAlarms'

export interface AlarmReport {
  id: string
  handleOpinions: string
  handleLatitude: number | ''
  handleLongitude: number | ''
  handlePosition: string
}

interface ReportFile {
  name: 'imageFiles' | 'videoFile'
  file: Blob
  fileName: string
}

const pause = 500
/** A minute of video takes its time where the connection is weak. */
const uploadTime = 600000

/**
 * Sends each file with the whole report, one after the other: the server takes one at a time. Gives what went
 * wrong, by the number of the file; empty when all has arrived. It ends with nothing when the user signs out.
 */
export async function sendReport(kind: 'cam' | 'fire', report: AlarmReport, files: ReportFile[]) {
  const failures: string[] = []
  for (const [at, file] of files.entries()) {
    if (at) await new Promise((go) => setTimeout(go, pause))
    const { code, msg } = await ask(
      `/${kind}AlarmEventLog/app/hande`,
      { ...report, handleStatus: isReported },
      { files: [file], hasCallback: true, isShowLoading: false, timeout: uploadTime },
    )
    if (code === notSignedIn) return
    const reason = code === noAnswer ? '上传失败' : msg || '操作失败'
    if (code !== 0) failures.push(`第${at + 1}个文件:${reason}`)
  }
  return failures.join()
}
