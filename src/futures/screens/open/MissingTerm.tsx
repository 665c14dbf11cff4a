import { useStr } from '@/base/texts/translate';
import { WhyWaiting } from '@/component/form/WhyWaiting';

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
  <WhyWaiting text={useStr()(texts[missing])} onRetry={onRetry} />
);
