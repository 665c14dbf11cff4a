/*
 * Passes the arbitrage kinds to the shared `BotOrderList` as `closedKinds`, and wraps it in
 * `SignedInPage`, which gets the translated title.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { arbitrages } from '@/bot/list/botTabs';
import { BotOrderList } from '@/bot/screens/list/BotOrderList';

/** Closed arbitrage bots. */
export default function FSAHistoryOrderPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('arbitrage_history')}>
      <BotOrderList closedKinds={arbitrages} />
    </SignedInPage>
  );
}
