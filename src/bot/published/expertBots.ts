import { map } from 'rxjs';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { usePagedList } from '@/component/list/usePagedList';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { cursorOf, dataOf, idOf, requireList } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { askWithOptionalAuth, given, hosts } from '@/network/request/ask';
import { type Named, publishedKey } from './publishedBot';

/** Lead traders have a list of their own. */
const asked = {
  copyBot: { status: 'open', hm_order_type: 'copy_bot' },
  runningBot: { status: 'open' },
  closedBot: { status: 'close' },
};
export type ExpertBotKind = keyof typeof asked;

const pageSize = 20;

/** Names all lists of an expert's bots. */
export const expertBots = (userId: string) => ['expertBots', userId];

const askForPage = (userId: string, kind: ExpertBotKind, page_token?: string) =>
  askWithOptionalAuth(`${hosts().kolTApi}/kol_trading_bot_list`, {
    user_id: userId,
    ...asked[kind],
    limit: pageSize,
    ...given({ page_token }),
  });

/** Whether a user's running bot is among the latest ones that they let others follow. */
export const isOffered = (bot: Named, userId: string): Question<boolean> => ({
  key: [...publishedKey(bot), 'isOffered', userId],
  ask: () =>
    askForPage(userId, 'runningBot').pipe(
      map((answer) => requireList(answer, 'results').some((own) => idOf(own.hm_order_id) === bot.id)),
    ),
});

/** The bots that somebody lets others see. */
export const useExpertBots = (userId: string, kind: ExpertBotKind, isWanted = true) => {
  // Their settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  return usePagedList({
    key: [...expertBots(userId), kind],
    ask: (page_token) =>
      askForPage(userId, kind, page_token).pipe(
        map((answer) => ({
          rows: requireList(answer, 'results').flatMap((record) => convertToExchangeOrder(record) ?? []),
          next: cursorOf(dataOf(answer).next_page_token),
        })),
      ),
    enabled: isWanted && hasMarkets,
  });
};
