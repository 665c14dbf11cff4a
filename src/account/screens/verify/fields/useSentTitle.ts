import { useStr } from '@/base/texts/translate';
import { isUnsent, type SendingsStore, useSendings } from './sendings';

/** Says above a field where its code has gone, and nothing of that before one has. */
export const useSentTitle = (sendings: SendingsStore, account: string): string => {
  const st = useStr();
  return st(isUnsent(useSendings(sendings)) ? 'verify_code_goes_to' : 'verify_code_sent_to', { account });
};
