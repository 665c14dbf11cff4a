import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';

const texts = {
  balance: 'balance_unknown',
  leverage: 'futures_waits_leverage',
  limits: 'futures_waits_limits',
  /** Direction of the user's position. */
  side: 'futures_waits_side',
} as const;

interface Props {
  missing: keyof typeof texts;
  /** Requests the missing data again. */
  onRetry: () => void;
}

/** Names the data that an order form is waiting for, below its buttons. */
export const MissingTermNotice = ({ missing, onRetry }: Props) => (
  <MissingDataNotice text={useStr()(texts[missing])} onRetry={onRetry} />
);
