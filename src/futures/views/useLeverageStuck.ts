import { useTradeConfig } from '@/base/tradeConfig/tradeConfig';
import type { ExchangeSymbol, SymbolMap } from '@/market/catalogue/ExchangeSymbol';
import { useSpotSymbolData } from '@/market/catalogue/useSymbols';
import { useSelectSymbol } from './selectedSymbols';

/** Coins whose leveraged tokens are traded without limits, unless the exchange names others. */
const unlimitedCoins = 'BTC ETH ADA BNB DOT EOS ETC LINK LTC TRX XLM XMR XRP XTZ FTT APT'.split(' ');

/** Leveraged tokens end in their leverage, and in P for a rising price or M for a falling one: "ADA3P". */
export const isRestrictedToken = (
  { base, isLeverage }: Pick<ExchangeSymbol, 'base' | 'isLeverage'>,
  symbolMap: Pick<SymbolMap, 'has'>,
  unlimited: readonly string[] = unlimitedCoins,
): boolean => {
  const [, coin, direction] = /^(.+)\d([PM])$/.exec(base) ?? [];
  if (!isLeverage || !coin || /(1M|2P|2M)$/.test(base) || unlimited.includes(coin)) return false;
  return symbolMap.has(`${coin}2${direction}/USDT`);
};

/** Whether the selected spot pair is a leveraged token in which trading is restricted. */
export const useLeverageStuck = (): boolean => {
  const symbol = useSelectSymbol();
  const { symbolMap } = useSpotSymbolData();
  const { leveraged_coin_no_limit: unlimited } = useTradeConfig();
  return symbol !== null && isRestrictedToken(symbol, symbolMap, unlimited);
};
