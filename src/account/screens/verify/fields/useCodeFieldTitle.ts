import { useStr } from '@/base/texts/translate';
import { type CodeSendStore, haveAllSendsFailed, useCodeSendState } from './codeSendState';

/** Text above a code field: where the code was sent, or will be sent. */
export const useCodeFieldTitle = (codeSendStore: CodeSendStore, account: string): string => {
  const st = useStr();
  return st(
    haveAllSendsFailed(useCodeSendState(codeSendStore)) ? 'verify_code_goes_to' : 'verify_code_sent_to',
    {
      account,
    },
  );
};
