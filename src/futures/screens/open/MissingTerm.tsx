import { useStr } from '@/base/texts/translate';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';

const texts = {
  balance: 'balance_unknown',
  leverage: 'futures_waits_leverage',
  limits: 'futures_waits_limits',
  side: 'futures_waits_side',
} as const;

interface Props {
  missing: keyof typeof texts;
  /** Asks for it at once. */
  onRetry: () => void;
}

/** Says below the buttons of an order form what they wait for. */
export const MissingTerm = ({ missing, onRetry }: Props) => (
  <MissingDataNotice text={useStr()(texts[missing])} onRetry={onRetry} />
);
