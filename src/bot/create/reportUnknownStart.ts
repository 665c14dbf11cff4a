import { $st } from '@/base/texts/translate';
import { coinsText } from '@/bot/card/coinsText';
import { botTypeName } from '@/bot/kinds/kinds';
import { displayedPairText } from '@/bot/read/displayedPair';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { coinName } from '@/market/pair/coinName';
import { toRecordList } from '@/network/answer/fields';
import { newBotRequestOf, type OrderRequest } from './createOrder';
import { pairOfRequest } from './reportCreation';
import type { Summary } from './summary';

/** Traded pair, or all coins of a portfolio. Looks for a portfolio first, as its request also contains a pair. */
const tradedCoinsOf = (request: OrderRequest): string | undefined => {
  const coins = toRecordList(request.smartRebalance?.portfolio).map(({ base }) => coinName(String(base)));
  if (coins.length) return coinsText(coins);
  const pair = pairOfRequest(request);
  return pair && displayedPairText(pair);
};

const openBots = async () => {
  const { openCreatedBot } = await import('@/bot/screens/create/openCreatedBot');
  // It isn't known which bot was created, if any, so this opens the list of running bots.
  openCreatedBot(undefined);
};

/**
 * Reports that the creation of a bot has an unknown result. The notice names the bot, as the user may be on another page by now.
 */
export const reportUnknownStart = (request: OrderRequest, summary?: Summary) => {
  const amount = summary?.rows.find(({ about }) => about === 'invested')?.value;
  const bot = [$st(botTypeName(newBotRequestOf(request).type)), tradedCoinsOf(request), amount]
    .filter(Boolean)
    .join(' · ');
  showPersistentNotice(
    {
      title: $st('bot_start_unknown_title'),
      content: $st('bot_start_unknown', { bot }),
      next: { text: $st('bot_start_unknown_open'), open: () => void openBots() },
    },
    // A notice replaces earlier ones with the same text here, so those about other bots stay open.
    `unknown start of ${bot}`,
  );
};
