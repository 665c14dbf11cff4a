import { useStr } from '@/base/texts/translate';
import { type CodeSendStore, hasSentCode, useCodeSendState } from './codeSendState';

/** Text above a code field: where the code was sent, or will be sent. */
export const useCodeFieldTitle = (codeSendStore: CodeSendStore, account: string): string => {
  const st = useStr();
  const isSent = hasSentCode(useCodeSendState(codeSendStore));
  return st(isSent ? 'verify_code_sent_to' : 'verify_code_goes_to', { account });
};
