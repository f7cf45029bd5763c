import { systemLog } from '@/core/logging/systemLog';
import { t } from '@/core/texts';

export const logView = (type: string, startOperateConsumeTime: number): void =>
  systemLog({
    data: { operate_cmd: t('view'), operate_content: t('view_order', { type }), operate_func: 'app消息' },
    startOperateConsumeTime,
  });
