import { quotationDependency } from '@/market/quotation/quotationDependency';

export enum AB_TEST_TAG {
  /** In browsers, increases the delay with each reconnection. */
  ENABLE_WS_RECONNECT_INTERVAL = 'ENABLE_WS_RECONNECT_INTERVAL',
}

/** Enabled A/B tests by tag. At present, the app provides none, so this is undefined. */
export const getABTestConfig = (): Record<string, boolean> | undefined =>
  quotationDependency.getABTestConfig?.();
