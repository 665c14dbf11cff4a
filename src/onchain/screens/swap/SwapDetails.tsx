/*
 * Lists what the latest quote means for the user: rate, least amount received, price impact,
 * network fee, slippage and the result of the token checks. The figures are derived from
 * `SwapFacts` at each rendering, without state or requests here. Values that aren't known yet are
 * carried along as 'NaN' or undefined up to the formatters, so the rows keep their place while
 * data loads; only the price impact is left out. Two rows lead on, to the settings and to the page
 * with the checks.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import { shortFee } from '@/onchain/operations/chosenFees';
import { GAS_COIN } from '@/onchain/records/operations';
import {
  mainSecurityOf,
  mainTokenOf,
  quotedAmountsOf,
  type SwapFacts,
  totalTaxOf,
  valueInUsd,
} from '@/onchain/swap/swapFacts';
import { summarizeChecks } from '@/onchain/swap/tokenRisks';

interface RowProps {
  title: string;
  value: string;
  /**
   * Explanation of the title. Without it, the title is plain text.
   */
  tip?: string;
  color?: string;
  /**
   * Makes the whole row touchable and adds an arrow at its end.
   */
  onPress?: () => void;
}

const Row = ({ title, value, tip, color, onPress }: RowProps) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const content = (
    <>
      <View style={style.title}>
        {tip === undefined ? (
          <Text style={style.titleText}>{title}</Text>
        ) : (
          <DottedUnderlineText value={title} tip={tip} textStyle={style.titleText} />
        )}
      </View>
      <Text numberOfLines={2} style={[style.value, color !== undefined && { color }]}>
        {value}
      </Text>
      {onPress && <ForwardArrow size={16} color={theme.secondary} />}
    </>
  );
  // Rows without an action are plain views, so that they don't react to touches.
  if (!onPress) return <View style={style.row}>{content}</View>;
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      {content}
    </TouchableOpacity>
  );
};

// Percent. A price impact is shown from the first value on, and highlighted above the second.
const minDisplayedImpact = 0.1;
const highImpact = 3;

interface Props {
  facts: SwapFacts;
  /** The user hasn't set a slippage, so the recommended one applies. */
  isAuto: boolean;
  /** Opens the settings for the slippage. */
  onSettings: () => void;
}

/** Rate, fee and other details of the latest quote. */
export const SwapDetails = ({ facts, isAuto, onSettings }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error, colorWarning } = useTheme();
  const format = useWalletFormatters();
  const { in_token, out_token, amount, quote, fees, ethPrice, slippage } = facts;
  const received = quotedAmountsOf(quote, out_token, totalTaxOf(facts));
  // Units of the bought token for one unit of the sold one: 1000 received for 0.5 gives 2000. An
  // empty amount is replaced by 'NaN', which marks the rate as unknown.
  const rate = new SafeDecimal(received.amount).div(amount || 'NaN');
  // Without a fee, the value isn't a known number, and the fee text below omits the part in
  // parentheses.
  const feeValue = valueInUsd(fees?.fee ?? 'NaN', ethPrice);
  // Comparisons with `NaN` are false, so an unknown impact neither shows its row nor gets the
  // error color.
  const impact = quote?.price_impact_percent ?? 'NaN';
  // The count, the symbol in the title and the link of the last row must all refer to this same
  // token.
  const mainToken = mainTokenOf(facts);
  const mainSecurity = mainSecurityOf(facts);
  // `WalletAccountRiskPage` summarizes with the same function, so this row and the page it opens
  // count by the same rules.
  const { findings, isUnclear } = summarizeChecks(mainSecurity, mainToken.is_show_alert);
  const checkSummary = isUnclear ? st('onchain_risk_unknown') : st('onchain_risk_found', { count: findings });
  const fee = `${format.amount(fees && shortFee(fees.fee))} ${GAS_COIN}`;
  // The value in dollars is an addition in parentheses. If the price of ETH is unknown, the fee in
  // the coin still appears alone.
  const feeText = isKnownNumber(feeValue) ? `${fee} (${format.money(feeValue)})` : fee;
  const slippageText = format.percent(slippage, { sign: undefined });
  // The last row shows '--' while there is no security data, since a summary of nothing would look
  // like a result. Zero findings leave its value in the normal color.
  return (
    <View style={style.rows}>
      <Row
        title={st('word_price')}
        value={`1 ${in_token.symbol} ≈ ${format.roughly(rate)} ${out_token.symbol}`}
      />
      <Row
        title={st('onchain_least_received')}
        tip={st('onchain_swap_least_tip')}
        value={`${format.roughly(received.minAmount)} ${out_token.symbol}`}
      />
      {Number(impact) >= minDisplayedImpact && (
        <Row
          title={st('onchain_price_impact')}
          tip={st('onchain_swap_impact_tip')}
          value={format.percent(impact, { sign: undefined })}
          color={Number(impact) > highImpact ? error : undefined}
        />
      )}
      <Row title={st('onchain_network_fee')} tip={st('onchain_swap_fee_tip')} value={feeText} />
      <Row
        title={st('onchain_slippage')}
        value={isAuto ? st('onchain_slippage_auto_value', { slippage: slippageText }) : slippageText}
        onPress={onSettings}
      />
      <Row
        title={st('onchain_swap_checks', { token: mainToken.symbol })}
        value={mainSecurity ? checkSummary : '--'}
        color={findings ? colorWarning : undefined}
        onPress={() => navigate('WalletAccountRiskPage', { token_address: mainToken.token_address })}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  rows: { paddingHorizontal: 4 },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 4, paddingVertical: 4 },
  title: { flexShrink: 0, maxWidth: '55%' },
  titleText: { ...font.body, color: t.secondary },
  value: {
    flex: 1,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
