import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { useParams } from '@/base/route/useParams';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { CoinMarketPageV2 } from './CoinMarketPageV2';
import { PairOnItsWay } from './PairOnItsWay';

/** The page of a pair, by its record or by the key in the address. */
export default function CoinMarketPage() {
  const navigation = useNavigation();
  const { symbol: given, pair } = useParams('CoinMarket') ?? {};
  const key = given?.symbol;
  // The catalogue's record is the newer one; a pair that is not listed yet has only its own.
  const symbol = useSymbolInfo(key ?? pair) ?? given;
  useEffect(() => {
    if (key && key !== pair) navigation.setParams({ pair: key });
  }, [navigation, key, pair]);

  return symbol ? <CoinMarketPageV2 symbolData={symbol} /> : <PairOnItsWay pair={pair ?? ''} />;
}
