import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { type InvestmentSource, maxLeverageWith } from '@/futures/open/investmentSource';
import { useLeverage } from '@/futures/open/openingChoices';
import { useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GetAppPreferences } from '@/order/choices/appPreferences';

/** Leverage of the next position. With a bonus, it starts low and isn't saved. */
export const useOpeningLeverage = (symbol: ExchangeSymbol, source: InvestmentSource) => {
  const st = useStr();
  // If the selected leverage exceeds the maximum of the pair, the callback receives that maximum.
  const [selected, setSelected] = useLeverage(symbol, (leverage) => {
    // Despite its name, this setting turns the toast on.
    if (GetAppPreferences('cancelLeverageToast'))
      toast(st('simple_futures_leverage_symbol_changed_exceeded', { leverage }));
  });
  const [bonusLeverage, setBonusLeverage] = useState(5);
  // `realMaxLeverage` is undefined while loading, when `maxLeverage` is a default.
  const { maxLeverage, realMaxLeverage } = useLeverageConfigRow(symbol.symbol);
  const isBonus = source.type === 'bonus';
  const max = maxLeverageWith(source, maxLeverage);
  return {
    max,
    leverage: isBonus ? Math.min(bonusLeverage, max) : selected,
    onLeverage: (leverage: number) => (isBonus ? setBonusLeverage(leverage) : setSelected(leverage)),
    /** The pair's maximum leverage is loaded. */
    isKnown: realMaxLeverage !== undefined,
  };
};
