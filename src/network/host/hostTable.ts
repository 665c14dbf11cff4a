/**
 * Services of the exchange, as named in its configuration file. Each has its own base URL, also if names differ only in notation,
 * as `configHost` and `CONFIG_HOST` do. Services that the file lacks get their URL from `builtInHosts`.
 */
export const hostSettings = [
  'accountHost',
  'accountServiceHost',
  'activityApiHost',
  'avatarHost',
  'balanceApiHost',
  'balanceApiHostV2',
  'botTradeHost',
  'brokerApiHost',
  'coinCapHost',
  'collectSymbolHost',
  'configHost',
  'CONFIG_HOST',
  'expressApiHost',
  'fastRegisterHost',
  'feedImageHost',
  'fiatUnionHost',
  'FMHost',
  'FMHostV2',
  'FM_HOST',
  'futureApiHostV2',
  'getUserDisclaimers',
  'iconHost',
  'klineHost',
  'kolApiHost',
  'kolCApi',
  'kolFApi',
  'kolPApi',
  'kolTApi',
  'lApi',
  'manageApiHost',
  'menuApiHost',
  'predictHost',
  'publicApiHost',
  'quotation',
  'rebateHost',
  'reminderHost',
  'shareHost',
  'signalHost',
  'stakingHost',
  'stakingHostV2',
  'straitsXHost',
  'tickerHost',
  'tickerSocket',
  'tradeServiceHost',
  'TRADE_HOST',
  'TRADE_ORDERS',
  'TRADE_RPC_HOST',
  'tradingBotApiHost',
  'velkorSpotApiHost',
  'walletAccountHost',
  'walletApiHost',
  'webAccountsHost',
  'webHost',
  'webSocketHost',
  'webSocketHostV3',
] as const;
export type HostSetting = (typeof hostSettings)[number];

/** Base URLs of all services in the app's language. */
export type HostTable = Record<HostSetting, string> & {
  /** Newer tables have higher versions. Older ones than the current one are only accepted from backup hosts. */
  version: number;
  /** Query parameters that identify the client. */
  commonParam: Record<string, string>;
  /** Base of relative URLs. */
  origin: string;
  /** Encrypted list of hosts that provide a table if the exchange can't be reached. */
  backupConfigHost?: string;
};

/** The table as it is sent and stored: URLs by service and language. "en" is the default. */
export type HostConfigFile = { version: number; backupConfigHost?: string } & Partial<
  Record<HostSetting, Record<string, string>>
>;
