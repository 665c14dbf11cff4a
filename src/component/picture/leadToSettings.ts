import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { openAppSettings } from '@/platform/device/appSettings';

/** Says what the phone doesn't let the app do, and shows the way to change that. */
export const leadToSettings = (refusal: string) => {
  AlertOb({ content: refusal, okText: $st('word_settings') }).subscribe(
    (isYes) => isYes && openAppSettings(),
  );
};
