// Staff reports on alarms: a text and a photo, optionally with a video and a location.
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
// In ms: long enough to upload a minute of video over a weak connection.
const uploadTime = 600000

/**
 * Sends the files one by one, each with the whole report. Resolves to a list of the failures, which is empty if there
 * were none, or to undefined if the user has signed out meanwhile.
 */
export async function sendReport(kind: 'cam' | 'fire', report: AlarmReport, files: ReportFile[]) {
  const path = `/${kind}AlarmEventLog/app/hande`
  const fields = { ...report, handleStatus: isReported }
  const options = { hasCallback: true, isShowLoading: false, timeout: uploadTime }
  const failures = await sendEach(files, (file) => ask(path, fields, { ...options, files: [file] }), pause)
  const reasonOf = (code: number, msg: string) => (code === noAnswer ? '上传失败' : msg || '操作失败')
  return failures?.map(({ position, code, msg }) => `第${position}个文件:${reasonOf(code, msg)}`).join()
}
