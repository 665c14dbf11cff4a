/*
 * Connects the panel of bots to the stored choice for a spot pair, and shows it only if there is
 * something to choose.
 */
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/view/lazyView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSelectedBotIds } from '@/market/chart/selectedBotIds';
import { useBotsWithOrders } from '../../coin/chart/own/useSpotMarks';

const { View: PairBots } = lazyView(
  async () => {
    // Code and texts load side by side, and the panel waits for both, so it doesn't appear without
    // its texts.
    const [bots] = await Promise.all([import('@/bot/screens/chart/PairBots'), loadTexts('bot')]);
    return bots.PairBots;
  },
  { name: 'pairBots' },
);

/** Whose orders a spot chart draws. */
export const ChosenBots = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { base, quote } = symbol;
  const userId = useAccountInfoUserId();
  const [chosen, choose] = useSelectedBotIds(base, quote, { userId, isFuture: false });
  // Must stay above the early return, as React needs the same hooks in every render.
  const drawn = useBotsWithOrders(symbol);
  // A single one needs no choice.
  if (drawn.length < 2) return null;
  return <PairBots pair={{ base, quote }} drawn={drawn} chosen={chosen} onChoose={choose} />;
};
