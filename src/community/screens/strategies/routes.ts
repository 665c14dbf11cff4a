declare module '@/base/route/params' {
  interface RouteParams {
    /** `screen`: the initial tab, one of `CopyTradeStrategyDetailRouteName`. */
    CopyTradeStrategyDetail: { strategyId: string; screen?: string };
    /** Selects the coin that a new bot trades by the strategy's signals. */
    StrategyChooseCoin: { strategyId: string };
  }
}
