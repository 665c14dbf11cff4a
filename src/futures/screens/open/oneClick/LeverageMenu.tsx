import { $st, useStr } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { OPTION_DETAIL_KEY } from '@/component/choice/DropDownSelector';
import { askLeverage } from '@/futures/screens/open/askLeverage';
import { generateLeverageOptions } from '@/futures/screens/open/leverageOptions';
import { LeverageSetting } from '@/futures/screens/open/LeverageSetting';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

interface Props {
  symbol: ExchangeSymbol;
  leverage: number;
  max: number;
  onLeverage: (leverage: number) => void;
}

/** Explains leverage when the user changes it for the first time. */
const explainOnce = () => {
  // Despite its name, this setting is true once the explanation was shown.
  if (GetAppPreferences('showLeverageConfirm')) return;
  SetAppPreferences('showLeverageConfirm', true);
  showExplanation({
    title: $st('change_leverage_what_title'),
    content: $st('change_leverage_what_content'),
  });
};

/** Selects the leverage of the next position. Open positions keep theirs. */
export const LeverageMenu = ({ symbol, leverage, max, onLeverage }: Props) => {
  const st = useStr();
  return (
    <LeverageSetting
      leverage={leverage}
      options={generateLeverageOptions(max, leverage, st)}
      onSelect={({ value }) => {
        // This option opens a sheet for any other leverage, which contains the explanation.
        if (value === OPTION_DETAIL_KEY)
          return void askLeverage({ symbol, value: leverage, max }).subscribe(onLeverage);
        onLeverage(Number(value));
        explainOnce();
      }}
    />
  );
};
