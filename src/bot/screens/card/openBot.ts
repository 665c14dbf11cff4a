import { finalize, map } from 'rxjs';
import { navigateTo } from '@/base/route/navigation';
import { pageOfBot } from '@/bot/card/pageOfBot';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
import { queryGridOrderBasicByIdWithRestApi } from '@/trade_api/bots/botLists';
import { botOrders } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** Opens the page of a bot, on one of its tabs if that is named. */
export const openBot = (bot: ExchangeOrder, { tab }: { tab?: string } = {}) => {
  const { name, params } = pageOfBot(bot, tab);
  navigateTo(name, params);
};

/**
 * The same where only its id and kind are known: a bot that can't be read says why.
 *
 * @public
 */
export const openBotById = (id: string, type: string) => {
  ProgressHud.show();
  botOrders
    .ask(queryGridOrderBasicByIdWithRestApi(id, type).pipe(map(({ gridOrder }) => ({ orders: [gridOrder] }))))
    .pipe(finalize(ProgressHud.dismiss))
    .subscribe({ next: ({ orders }) => orders.forEach((bot) => openBot(bot)), error: showErrorToast });
};
