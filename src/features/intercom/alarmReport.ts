// What a member of staff tells of an alarm: in words, with a photo, perhaps a video and the place.
import { ask, noAnswer, sendEach } from '@/request'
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
 * Sends each file with the whole report. Gives what went wrong, by the number of the file; empty when all has arrived,
 * and nothing once the user has signed out.
 */
export async function sendReport(kind: 'cam' | 'fire', report: AlarmReport, files: ReportFile[]) {
  const path = `/${kind}AlarmEventLog/app/hande`
  const fields = { ...report, handleStatus: isReported }
  const options = { hasCallback: true, isShowLoading: false, timeout: uploadTime }
  const failures = await sendEach(files, (file) => ask(path, fields, { ...options, files: [file] }), pause)
  const reasonOf = (code: number, msg: string) => (code === noAnswer ? '上传失败' : msg || '操作失败')
  return failures?.map(({ place, code, msg }) => `第${place}个文件:${reasonOf(code, msg)}`).join()
}
