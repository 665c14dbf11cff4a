declare module '@/base/route/params' {
  interface RouteParams {
    CopyTradeStrategyDetail: { strategyId: string; screen?: string };
    StrategyChooseCoin: { strategyId: string };
  }
}
