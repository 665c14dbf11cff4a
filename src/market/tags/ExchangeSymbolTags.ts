/** Tags of pairs in the market lists. */
export const ExchangeSymbolTags = {
  STABLE_COIN: 'stablecoin',
  GOLD_COIN: 'goldcoin',
  /** Pairs of the meme coin market. */
  SNAR_LOW: 'snarlow',
  /** A topic of the meme coin market, whose pairs can lack the tag `SNAR_LOW`. */
  SNAR_LOW_TOPIC_VORTAN: 'snarlow_topic_vortan',
  /** Tokens of US stocks that were first listed as a topic of the meme coin market. */
  US_STOCK_TOKEN_SPOT_LEGACY: 'snarlow_topic_ai',
  US_STOCK_TOKEN_FUTURE: 'us_token_contract',
  US_STOCK_TOKEN_SPOT_OFFICIAL: 'us_token_spot',
  /** Not available in one-click trading. */
  SYS_SPOT_LITE_REJECT: 'sys_spot_lite_reject',
  RWA_OIL: 'rwa_oil',
  /** Tokens of real-world assets. */
  RWA: 'sys_rwa',
} as const;

/** Tag of pairs that can be traded with the exchange's money. */
export const propTradingSymbolTag = 'prop_trading';
