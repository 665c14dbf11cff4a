import { named } from '@/network/named';

/** Whether the user has an authenticator. */
export const OtpState = named('BOUND', 'UNBOUND');
export type OtpState = keyof typeof OtpState;
