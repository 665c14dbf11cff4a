import { LocalStorage } from '@/base/store/LocalStorage';
import { persistSlice } from '@/base/store/persistSlice';
import { type Action, actionName, defineSlice, dispatch, isAction } from '@/base/store/store';

/** The price that charts of perpetuals show. */
export enum FuturePrice {
  latest_price = 'latest_price',
  mark_price = 'mark_price',
}

const CHANGED = actionName<FuturePrice>('future_price_type_changed');
const storedKey = 'KEY_FUTURE_PRICE_TYPE';

const isFuturePrice = (value: unknown): value is FuturePrice =>
  value === FuturePrice.latest_price || value === FuturePrice.mark_price;

export const futurePriceTypeReducer = (state: FuturePrice, action: Action): FuturePrice =>
  isAction(action, CHANGED) ? action.data : state;

export const futurePriceType = defineSlice(
  'futurePriceType',
  FuturePrice.latest_price,
  futurePriceTypeReducer,
);
persistSlice(futurePriceType, (value) => LocalStorage.set(storedKey, value));

export const changeFuturePriceType = (value: FuturePrice) => dispatch(CHANGED, value);

/** Loads the stored setting. */
export const initFuturePriceType = () => {
  LocalStorage.get(storedKey, FuturePrice.latest_price).subscribe({
    next: (stored) => {
      if (isFuturePrice(stored)) changeFuturePriceType(stored);
    },
    // Charts then show the latest price.
    error: () => {},
  });
};
