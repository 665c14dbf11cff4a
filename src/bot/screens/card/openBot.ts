import { finalize } from 'rxjs';
import { navigateTo } from '@/base/route/navigation';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { pageOfBot } from '@/bot/card/pageOfBot';
import { readBot } from '@/bot/change/readBot';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';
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
export const openBotById = (id: string, orderType: ExchangeOrderType) => {
  ProgressHud.show();
  readBot({ id, orderType })
    .pipe(finalize(ProgressHud.dismiss))
    .subscribe({ next: (bot) => bot && openBot(bot), error: showErrorToast });
};
