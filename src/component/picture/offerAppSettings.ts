import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { openAppSettings } from '@/platform/device/appSettings';

/** Explains which permission is missing, and offers to open the settings. */
export const offerAppSettings = (explanation: string) => {
  AlertOb({ content: explanation, okText: $st('word_settings') }).subscribe(
    (isConfirmed) => isConfirmed && openAppSettings(),
  );
};
