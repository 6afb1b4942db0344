// Staff reports on alarms: a text and a photo, optionally with a video and a location.
import { sendEach } from '@/common/sendEach'
import { request, noAnswer, type Answer } from '@/request'
import { reported } from './cameraAlarms'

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
 * Sends the files one by one, each with the whole report. If any fail, `code` is 1 and `msg` lists the failures.
 * Returns `undefined` if the user has signed out meanwhile.
 */
export async function sendReport(
  kind: 'cam' | 'fire',
  report: AlarmReport,
  files: ReportFile[],
): Promise<Answer | undefined> {
  const path = `/${kind}AlarmEventLog/app/hande`
  const fields = { ...report, handleStatus: reported }
  const options = { hasCallback: true, isShowLoading: false, timeout: uploadTime }
  const failures = await sendEach(
    files,
    (file) => request(path, fields, { ...options, files: [file] }),
    pause,
  )
  if (!failures) return
  const reasonOf = (code: number, msg: string) => (code === noAnswer ? '上传失败' : msg || '操作失败')
  const msg = failures.map((one) => `第${one.position}个文件:${reasonOf(one.code, one.msg)}`).join()
  return { code: msg ? 1 : 0, msg, data: undefined }
}
