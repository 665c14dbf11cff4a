/*
 * Fills the info tab of a token's page: a warning for risky tokens, a row with the security
 * checks, the trades of smart money, the contract, and the user's holding. CheckRow requests the
 * checks itself, so that request isn't made for ETH, where the row is left out. The remaining
 * values come from the loaded token.
 */
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import ShieldQuestionMark from 'lucide-react-native/icons/shield-question-mark';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useQuery } from '@/network/query/useQuery';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { summarizeChecks } from '@/onchain/swap/tokenRisks';
import { WarningHintView } from '@/onchain/views/WarningHintView';
import { CoinHoldingCard } from './CoinHoldingCard';
import { ContractLine } from './ContractLine';

/** Result of the security checks, with a link to the details. */
const CheckRow = ({ token: { token_address, is_show_alert } }: { token: TokenDetail }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { green, colorWarning, secondary, secondarySub } = useTheme();
  // Undefined until the checks are loaded. The summary below is calculated in that state too, but
  // the row then shows "--" in place of its text.
  const { data: security } = useQuery(WalletAccountService.getTokenSecurityInfo(token_address));
  // The token's own alert flag goes into the summary together with the loaded checks.
  const { findings, isUnclear } = summarizeChecks(security, is_show_alert);
  const findIcon = () => {
    // Tested before the number of findings, as 0 findings would otherwise show the green shield
    // even though the result is unclear.
    if (isUnclear) return { Icon: ShieldQuestionMark, color: secondary };
    // A count of 0 is falsy and gives the green shield; 2 findings give the alert in the warning
    // color.
    return findings ? { Icon: ShieldAlert, color: colorWarning } : { Icon: ShieldCheck, color: green };
  };
  // Renamed with a capital letter in findIcon, since JSX treats lowercase names as built-in
  // elements. The color is used for both icon and text.
  const { Icon, color } = findIcon();
  // The count is passed to the translation even if it is 0, so that text has to cover this case.
  const checkSummary = isUnclear ? st('onchain_risk_unknown') : st('onchain_risk_found', { count: findings });
  return (
    <TouchableOpacity
      role="link"
      onPress={() => navigate('WalletAccountRiskPage', { token_address })}
      style={style.row}
    >
      <Text style={style.title}>{st('onchain_risk')}</Text>
      <Icon size={16} color={color} />
      <Text style={[style.value, { color }]}>{security ? checkSummary : '--'}</Text>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** Security, contract, and the user's balance of a token. */
export const TokenInformation = ({ token }: { token: TokenDetail }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { token_address, name, smart_buy_24h, smart_sell_24h, is_show_alert } = token;
  // ETH has no contract, so neither the checks nor the address apply. The smart money row and the
  // holding are shown for it nonetheless.
  const hasContract = token_address !== ETH_ADDRESS;
  // Adding the two counts tests both at once, because a sum with NaN or undefined is NaN. Counts
  // of 3 and 0 give 3, so both are shown; if one of them is undefined, the row shows "--" instead
  // of half a result.
  return (
    <View style={style.section}>
      {is_show_alert && (
        <WarningHintView isRedHighlight message={st('onchain_token_risky')} style={style.warning} />
      )}
      <View style={style.rows}>
        {hasContract && <CheckRow token={token} />}
        <View style={style.row}>
          <Text style={style.title}>{st('onchain_smart_money_day')}</Text>
          <Text style={style.value}>
            {Number.isNaN(smart_buy_24h + smart_sell_24h)
              ? '--'
              : st('onchain_token_smart_trades', {
                  buys: num(smart_buy_24h),
                  sells: num(smart_sell_24h),
                })}
          </Text>
        </View>
        {hasContract && (
          <View style={style.contract}>
            <Text style={style.title}>{st('onchain_token_contract')}</Text>
            <ContractLine token_address={token_address} name={name} isFull />
          </View>
        )}
      </View>
      <CoinHoldingCard token={token} />
    </View>
  );
};

/**
 * The title grows, which moves the icon, value and arrow to the end of the row.
 */
const styles = createStyles((t) => ({
  section: { paddingBottom: 16 },
  warning: { marginHorizontal: 16, marginTop: 12 },
  rows: { paddingHorizontal: 16 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  title: { flexGrow: 1, flexShrink: 1, ...font.body, color: t.accentSub },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  contract: { paddingVertical: 12, gap: 4 },
}));
