import { useStr } from '@/base/texts/translate';
import { WhyWaiting } from '@/component/form/WhyWaiting';
import { askForTradeTerms } from '../../open/useFutureTradeParams';

const texts = {
  balance: 'balance_unknown',
  leverage: 'futures_waits_leverage',
  side: 'futures_waits_side',
} as const;

interface Props {
  symbol: string;
  missing: keyof typeof texts;
}

/** Says below the buttons of an order form what they wait for. */
export const MissingTerm = ({ symbol, missing }: Props) => (
  <WhyWaiting text={useStr()(texts[missing])} onRetry={() => askForTradeTerms(symbol)} />
);
