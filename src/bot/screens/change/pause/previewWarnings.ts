import { $st } from '@/base/texts/translate';
import { rejectedFor } from '@/bot/change/reasons';
import type { PreviewInfo, PreviewResult } from '@/bot/change/useChangePreview';
import type { Note } from '@/bot/screens/components/Notes';

/** Warnings if the server rejects pausing or resuming in its preview, or if the preview failed to load. */
export const previewWarnings = ({ error, info }: PreviewResult<PreviewInfo>): Note[] => [
  ...(error === undefined ? [] : [{ text: $st('running_check_failed'), isWarning: true }]),
  ...(info?.check_result === false ? [{ text: rejectedFor(info.reason), isWarning: true }] : []),
];
