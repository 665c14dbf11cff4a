import { map } from 'rxjs';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { actionName, defineSlice, dispatch, isAction } from '@/base/store/store';
import { useSlice } from '@/base/store/useSlice';
import { toBoolean } from '@/network/answer/fields';
import { requestWithCache } from '@/network/cache/requestWithCache';
import { staticFile } from '@/network/host/staticFile';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';

/** Configuration of the exchange for all apps. */
export interface TradeConfig {
  /** Pairs for martingale bots, such as "BTC/USDT". */
  martingale_symbol_supported?: string[];
  /** Not used at present, like `leveraged_coin_no_limit`. */
  sepaEntryConfig?: unknown;
  /** Whether users may add languages. Default: true. */
  setting_custom_lang?: boolean;
  leveraged_coin_no_limit?: string[];
  /** Maximum number of grid lines by type of grid. */
  trade_grid_max_count_config?: Partial<Record<string, number>>;
  [field: string]: unknown;
}

const isConfig = (file: unknown): file is TradeConfig => isRecord(file) && !Array.isArray(file);

const UPDATE = actionName<TradeConfig>('TYPE_TRADE_CONFIGURE_UPDATE');

export const tradeConfig = defineSlice<TradeConfig>(
  'tradeConfig',
  { martingale_symbol_supported: [], sepaEntryConfig: false, setting_custom_lang: true },
  (state, action) => (isAction(action, UPDATE) ? action.data : state),
);

export const useTradeConfig = (): TradeConfig => useSlice(tradeConfig);

export const dispatchTradeConfigure = (config: TradeConfig) => dispatch(UPDATE, config);

const requireRecord = (file: unknown): TradeConfig => {
  if (!isConfig(file)) throw new Error('The trade configuration is no record.');
  const { setting_custom_lang: mayAdd } = file;
  return { ...file, setting_custom_lang: mayAdd === undefined || mayAdd === null || toBoolean(mayAdd) };
};

/** Loads the configuration. Applies the stored copy first. Errors leave the current one unchanged. */
export const initTradeConfigReducer = () => {
  const file = staticFile(Constants.isDunra ? 'trade_config.dunra' : 'trade_config');
  requestWithCache(
    LocalStorageKey.KEY_TRADE_CONFIGURE,
    dispatchTradeConfigure,
    Network.getCDN(file).pipe(map(requireRecord)),
  ).subscribe({ next: dispatchTradeConfigure, error: () => {} });
};
