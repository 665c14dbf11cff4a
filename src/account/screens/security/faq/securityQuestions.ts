import type { Translate } from '@/base/texts/translate';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { FaqEntry } from './FaqEntry';

/** What users ask about the safety of their account. */
export const securityQuestions = (st: Translate): FaqEntry[] => [
  { title: st('faq_authenticator'), content: st('faq_authenticator_answer') },
  { title: st('faq_forged_mail'), content: st('faq_forged_mail_answer') },
  { title: st('faq_unknown_device'), content: st('faq_unknown_device_answer') },
  { title: st('faq_data'), content: st('faq_data_answer'), url: `${getHostConfig().webHost}/privacy` },
];
