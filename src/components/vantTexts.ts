// Translates the built-in texts of Vant's controls. Each control that has such texts imports this file.
import { Locale } from 'vant'
import { watchEffect } from 'vue'
import { $t } from '@/locale'

watchEffect(() =>
  Locale.use('zh-CN', {
    cancel: $t('exit', '取消'),
    confirm: $t('confirm', '确认'),
    delete: $t('delete', '删除'),
    loading: $t('mine.loading', '加载中...'),
  }),
)
