import { createLiveValue } from '@/base/store/liveValue';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { named } from '@/network/named';
import { userChange$ } from '@/network/user/userChange';

export const OrderListStatus = named('running', 'history');
export type OrderListStatus = keyof typeof OrderListStatus;

/** Cards with all their figures, or the smallest ones. */
export const OrderCardMode = named('fullMode', 'nanoMode');
export type OrderCardMode = keyof typeof OrderCardMode;

/** Bots of every pair, of a single one, or of all others. */
export const OrderPairType = named('all', 'current', 'others');
export type OrderPairType = keyof typeof OrderPairType;

export interface BotFilter {
  cardMode: OrderCardMode;
  orderPairType: OrderPairType;
  /** The single pair, where it isn't the one that the spot page shows. */
  pair?: ExchangeSymbol;
  orderType: 'all' | readonly ExchangeOrderType[];
}

const everything: BotFilter = {
  cardMode: OrderCardMode.fullMode,
  orderPairType: OrderPairType.all,
  orderType: 'all',
};
const shared = createLiveValue(everything);
// The next user would miss bots that an earlier one did not want to see.
userChange$.subscribe(() => shared.set(everything));

/** How the user looks at their bots, for as long as the app runs. */
export const useBotFilterInfo = shared.use;
export const setBotFilterInfo = (part: Partial<BotFilter>) => shared.set({ ...shared.get(), ...part });
