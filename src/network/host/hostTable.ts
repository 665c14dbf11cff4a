/** The services of the exchange, each with a base address of its own. */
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

/** Where each service is, for the language of the app. */
export type HostTable = Record<HostSetting, string> & {
  version: number;
  /** The query parameters that tell the servers which client asks. */
  commonParam: Record<string, string>;
  /** What relative addresses are resolved against. */
  origin: string;
  backupConfigHost?: string;
};

/** The table as it travels and is stored: each service's address by language, "en" for all others. */
export type HostConfigFile = { version: number; backupConfigHost?: string } & Partial<
  Record<HostSetting, Record<string, string>>
>;
