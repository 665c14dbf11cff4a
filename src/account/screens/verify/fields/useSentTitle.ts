import { useStr } from '@/base/texts/translate';
import { isUnsent, type SendingsStore, useSendings } from './sendings';

/** Text above a code field: where the code was sent, or will be sent. */
export const useSentTitle = (sendings: SendingsStore, account: string): string => {
  const st = useStr();
  return st(isUnsent(useSendings(sendings)) ? 'verify_code_goes_to' : 'verify_code_sent_to', { account });
};
