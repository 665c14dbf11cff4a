import { Text, View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { DropDownSelector, OPTION_DETAIL_KEY } from '@/component/choice/DropDownSelector';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { generateLeverageOptions } from '@/futures/screens/open/byHand/leverageOptions';
import { askLeverage } from '@/futures/screens/open/byHand/LeverageSheet';

interface Props {
  symbol: ExchangeSymbol;
  leverage: number;
  max: number;
  onLeverage: (leverage: number) => void;
}

/** Explains leverage to who changes it for the first time. */
const explainOnce = () => {
  if (GetAppPreferences('showLeverageConfirm')) return;
  SetAppPreferences('showLeverageConfirm', true);
  showExplanation({
    title: $st('change_leverage_what_title'),
    content: $st('change_leverage_what_content'),
  });
};

/** The leverage of the next position: others keep theirs. */
export const LeverageMenu = ({ symbol, leverage, max, onLeverage }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.part}>
      <DropDownSelector
        label={`${st('futures_leverage')}: ${leverage}x`}
        options={generateLeverageOptions(max, leverage, st)}
        onSelect={({ value }) => {
          // Its sheet explains it, too.
          if (value === OPTION_DETAIL_KEY)
            return void askLeverage({ symbol, value: leverage, max }).subscribe(onLeverage);
          onLeverage(Number(value));
          explainOnce();
        }}
      >
        <Text style={style.leverage}>{`${leverage}x`}</Text>
      </DropDownSelector>
    </View>
  );
};

const styles = createStyles((t) => ({
  part: {
    flex: 1,
    flexDirection: 'row',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  leverage: { ...font.label, fontWeight: '600', color: t.accent },
}));
