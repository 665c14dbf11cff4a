import type { Translate } from '@/base/texts/translate';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { isRecord } from '@/network/values';

/** A question that users ask, and its answer. */
export interface FaqEntry {
  title: string;
  content: string;
  /** Where there is more to read, outside the app. */
  url?: string;
}

export const isFaqEntry = (entry: unknown): entry is FaqEntry =>
  isRecord(entry) && typeof entry.title === 'string' && typeof entry.content === 'string';

/** What users ask about the safety of their account. */
export const securityQuestions = (st: Translate): FaqEntry[] => [
  { title: st('faq_authenticator'), content: st('faq_authenticator_answer') },
  { title: st('faq_forged_mail'), content: st('faq_forged_mail_answer') },
  { title: st('faq_unknown_device'), content: st('faq_unknown_device_answer') },
  { title: st('faq_data'), content: st('faq_data_answer'), url: `${getHostConfig().webHost}/privacy` },
];
