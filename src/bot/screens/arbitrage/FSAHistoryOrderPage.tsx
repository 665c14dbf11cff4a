import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { BotOrderList } from '../list/BotOrderList';

const { fsa, cm_fsa, reverse_fsa } = ExchangeOrderType;
const arbitrages = [fsa, cm_fsa, reverse_fsa];

/** The arbitrage bots that have ended. */
export default function FSAHistoryOrderPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('arbitrage_history')}>
      <BotOrderList endedOnly={arbitrages} />
    </SignedInPage>
  );
}
