import { named } from '@/network/named';

/** Where else a user can be reached. */
export const ContactType = named('Telegram', 'Twitter', 'Line', 'FaceBook', 'KakaoTalk', 'Others');
export type ContactType = keyof typeof ContactType;
