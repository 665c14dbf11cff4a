import { createLiveValue } from '@/base/store/liveValue';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { stringEnum } from '@/network/stringEnum';
import { userChange$ } from '@/network/user/userChange';

export const OrderListStatus = stringEnum('running', 'history');
export type OrderListStatus = keyof typeof OrderListStatus;

/** Full or minimal cards. */
export const OrderCardMode = stringEnum('fullMode', 'nanoMode');
export type OrderCardMode = keyof typeof OrderCardMode;

/** Bots of all pairs, of one pair, or of all others. */
export const OrderPairType = stringEnum('all', 'current', 'others');
export type OrderPairType = keyof typeof OrderPairType;

export interface BotFilter {
  cardMode: OrderCardMode;
  orderPairType: OrderPairType;
  /** Pair for the types `current` and `others`. If undefined, the bot list uses the pair of the spot page. */
  pair?: ExchangeSymbol;
  orderType: 'all' | readonly ExchangeOrderType[];
}

const defaultFilter: BotFilter = {
  cardMode: OrderCardMode.fullMode,
  orderPairType: OrderPairType.all,
  orderType: 'all',
};
const filter = createLiveValue(defaultFilter);
// Otherwise, bots of the next user could be hidden.
userChange$.subscribe(() => filter.set(defaultFilter));

/** Filter of the bot list, kept until the app is closed or the user changes. */
export const useBotFilterInfo = filter.use;
export const setBotFilterInfo = (changes: Partial<BotFilter>) => filter.set({ ...filter.get(), ...changes });
