import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { describedByError } from '@/component/form/describedByError';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { ErrorText } from '@/component/text/ErrorText';
import { toast } from '@/component/toast/toast';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import type { InvestmentSource } from '@/futures/open/investmentSource';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { maxInvestOf } from './maxInvest';

interface Props {
  symbol: ExchangeSymbol;
  /** Only the user's own balance can pay additional margin. */
  source: InvestmentSource;
  investInfo: InvestInfo;
  /** Selected share of the maximum investment, as a fraction; 0 if the amount was typed. */
  share: number;
  /** Undefined while loading. */
  available?: string;
  /** Maximum investment of the pair at this leverage. */
  investMax?: string;
  error?: string;
  onChange: (investInfo: InvestInfo, share: number) => void;
}

/** The investment, and additional margin (`reverseMargin`, undefined while off) that lowers the risk of liquidation. */
export const MoneyFields = (props: Props) => {
  const { symbol, source, investInfo, share, available, investMax, error, onChange } = props;
  const st = useStr();
  const errorId = useId();
  const style = useStyle(styles);
  // How shares of the maximum are selected: with a slider or with buttons.
  const kind = useAppPreferences('futuresPercentageRateSetting');
  const { invest, reverseMargin } = investInfo;
  const { quoteDisplay: coin } = symbol;
  const precision = getFuturesCoinPrecision(symbol.quote);
  // The lower of `investMax` and what the balance (`available`) allows besides the additional margin.
  const maxForUser = maxInvestOf({ available, investMax, investInfo });
  const amountOfShare = (fraction: number) =>
    maxForUser.times(fraction).toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN);
  const takeShare = useStableCallback((fraction: number) => {
    const amount = amountOfShare(fraction);
    onChange({ ...investInfo, invest: amount.isZero() ? '' : amount.toFixed() }, fraction);
  });
  const toggleAdditionalMargin = useStableCallback((isOn: boolean) => {
    SetAppPreferences('extraMarginSwitch', isOn);
    // Removing the additional margin raises the maximum, so the selected share no longer fits the amount.
    onChange({ invest, ...(isOn && { reverseMargin: '' }) }, Number(reverseMargin) > 0 ? 0 : share);
  });
  return (
    <View style={style.fields}>
      <View>
        <TradeInputV2
          label={st('one_click_invest')}
          value={invest}
          onTextChanged={(text) => onChange({ ...investInfo, invest: text }, 0)}
          precision={precision}
          suffix={coin}
          unitName={coin}
          // A bonus can only be used as a whole.
          editable={source.type !== 'bonus'}
          isError={error !== undefined}
          {...describedByError(errorId, error)}
        />
        {source.type === 'bonus' && (
          <TouchableOpacity
            // The disabled field doesn't react to taps.
            aria-label={st('multi_bonus_invest_tips')}
            onPress={() => toast(st('multi_bonus_invest_tips'))}
            style={StyleSheet.absoluteFill}
          />
        )}
      </View>
      {error !== undefined && (
        <ErrorText id={errorId} style={style.error}>
          {error}
        </ErrorText>
      )}
      {source.type !== 'bonus' && (
        <FractionPicker
          label={st('one_click_share')}
          kind={kind}
          // For a typed amount, shows its share of the maximum.
          share={share || shareOfAmount(invest, maxForUser, amountOfShare)}
          onChange={takeShare}
          disabled={!Number(available)}
        />
      )}
      {source.type === 'own' && (
        <CheckBox
          label={st('one_click_reserve')}
          checked={reverseMargin !== undefined}
          onPress={toggleAdditionalMargin}
        />
      )}
      {source.type === 'own' && reverseMargin !== undefined && (
        <TradeInputV2
          label={st('one_click_reserve')}
          value={reverseMargin}
          onTextChanged={(text) => onChange({ invest, reverseMargin: text }, 0)}
          precision={precision}
          suffix={coin}
          unitName={coin}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 8 },
  error: { ...font.label, color: t.error },
}));
