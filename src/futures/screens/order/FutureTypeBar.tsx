/*
 * Draws two selectors side by side, one for the margin mode and one for the leverage of a pair.
 * Both take their present value from hooks and send a choice on, without keeping a copy here, so
 * what is shown changes only when those hooks give something new. The margin mode is sent from
 * this component, while the leverage selector passes its choice straight to the handler from
 * `useSettingLeverageSheet`.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { tellEnd } from '@/component/change/tellEnd';
import { DropDownSelector, SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { setSymbolMarginType, useFuturesSymbolTradeInfo } from '../../account/symbolSettings';
import { useMayTrade } from './useMayTrade';
import { useSettingLeverageSheet } from './useSettingLeverageSheet';

/** How the pair is traded: its margin mode and its leverage. Empty until the server has told them. */
export const FutureTypeBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  // `undefined` as long as the mode is not known. The selector then gets an empty list of options,
  // so no mode can be chosen before the present one is there to compare with.
  const marginType = useFuturesSymbolTradeInfo(symbol.symbol, useMayTrade())?.marginType;
  const { leverage, leverageOptions, changeLeverageWithSelectedOption } = useSettingLeverageSheet({ symbol });
  // A leverage of 20 reads `20x`, an unknown one `--`. The same text goes into the label, so a
  // screen reader can tell the value too.
  const shown = leverage === undefined ? '--' : `${leverage}x`;
  return (
    <View style={style.bar}>
      <View style={style.part}>
        <SimpleDropDownSelector
          label={st('futures_margin_mode')}
          value={marginType}
          options={
            marginType
              ? [
                  { value: 'CROSS', label: st('future_trade_cross_short') },
                  { value: 'ISOLATED', label: st('future_trade_isolated_short') },
                ]
              : []
          }
          onSelect={(mode) => {
            // Picking the mode that is already set ends here, without a request or a success
            // message.
            if (mode === marginType) return;
            void setSymbolMarginType({ symbol: symbol.symbol, mode }, tellEnd(st('change_success_tip')));
          }}
        />
      </View>
      <View style={style.part}>
        <DropDownSelector
          label={`${st('futures_leverage')}: ${shown}`}
          options={leverageOptions}
          onSelect={changeLeverageWithSelectedOption}
        >
          <Text style={style.leverage}>{shown}</Text>
        </DropDownSelector>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', gap: 6 },
  part: { flex: 1, flexDirection: 'row', justifyContent: 'center', borderRadius: 8, backgroundColor: t.fill },
  leverage: { fontSize: 12, lineHeight: 16, fontWeight: '600', color: t.accent },
}));
