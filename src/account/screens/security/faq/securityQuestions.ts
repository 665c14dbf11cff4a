import type { Translate } from '@/base/texts/translate';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { isRecord } from '@/network/values';

export interface FaqEntry {
  title: string;
  content: string;
  /** External page with more information. */
  url?: string;
}

/** Checks the entries that `FAQDetailsPage` gets as route parameters. */
export const isFaqEntry = (entry: unknown): entry is FaqEntry =>
  isRecord(entry) && typeof entry.title === 'string' && typeof entry.content === 'string';

/** Questions about account security. */
export const securityQuestions = (st: Translate): FaqEntry[] => [
  { title: st('faq_forged_mail'), content: st('faq_forged_mail_answer') },
  { title: st('faq_unknown_device'), content: st('faq_unknown_device_answer') },
  { title: st('faq_data'), content: st('faq_data_answer'), url: `${getHostConfig().webHost}/privacy` },
];
