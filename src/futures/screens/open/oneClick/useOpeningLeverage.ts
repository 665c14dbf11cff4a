import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { type Funding, mostLeverageWith } from '@/futures/open/funding';
import { useLeverage } from '@/futures/open/openingChoices';
import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GetAppPreferences } from '@/order/choices/appPreferences';

/** The leverage of the next position. One that a bonus pays begins low, and is not remembered. */
export const useOpeningLeverage = (symbol: ExchangeSymbol, funding: Funding) => {
  const st = useStr();
  const [chosen, choose] = useLeverage(symbol, (leverage) => {
    if (GetAppPreferences('cancelLeverageToast'))
      toast(st('simple_futures_leverage_symbol_changed_exceeded', { leverage }));
  });
  const [withBonus, setWithBonus] = useState(5);
  const { maxLeverage, realMaxLeverage } = useLeverageConfigRow(symbol.symbol);
  const isBonus = funding.source === 'bonus';
  const max = mostLeverageWith(funding, maxLeverage);
  return {
    max,
    leverage: isBonus ? Math.min(withBonus, max) : chosen,
    onLeverage: (leverage: number) => (isBonus ? setWithBonus(leverage) : choose(leverage)),
    isKnown: realMaxLeverage !== undefined,
  };
};
