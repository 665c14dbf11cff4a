/*
 * Shows the security checks of one token on a page of its own. The address comes from the route
 * and is validated before any request; then the security data and the basic token data load side
 * by side. Once the first is there and the second has finished or failed, a header sums up the
 * findings, followed by a row for each check and one for the creator's history. The ratings come
 * from `tokenRisks`, while the code here assigns icons, texts and colors to them.
 */
import type { LucideIcon } from 'lucide-react-native';
import Ban from 'lucide-react-native/icons/ban';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleHelp from 'lucide-react-native/icons/circle-question-mark';
import CircleX from 'lucide-react-native/icons/circle-x';
import Code from 'lucide-react-native/icons/code';
import Coins from 'lucide-react-native/icons/coins';
import Droplets from 'lucide-react-native/icons/droplets';
import History from 'lucide-react-native/icons/history';
import KeyRound from 'lucide-react-native/icons/key-round';
import Lock from 'lucide-react-native/icons/lock';
import Percent from 'lucide-react-native/icons/percent';
import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import ShieldQuestionMark from 'lucide-react-native/icons/shield-question-mark';
import Users from 'lucide-react-native/icons/users';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { Page } from '@/component/page/Page';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { useWalletFormatters } from '@/onchain/amounts';
import type { TokenSecurity } from '@/onchain/records/tokenDetail';
import { WalletAccountService } from '@/onchain/requests';
import {
  rateCreator,
  summarizeChecks,
  type TokenCheck,
  tokenChecks,
  type TokenRiskLevel,
} from '@/onchain/swap/tokenRisks';
import { UnknownAddressPage } from '@/onchain/views/UnknownAddressPage';
import { WarningHintView } from '@/onchain/views/WarningHintView';

/**
 * Icon and texts for the checks. `satisfies` makes the type check fail if a `TokenCheck` has no
 * entry here, and `as const` keeps the message ids as literal types. Both taxes share one tip.
 */
const checkTexts = {
  honeypot: { Icon: Lock, title: 'onchain_risk_honeypot', tip: 'onchain_risk_honeypot_tip' },
  liquidity: { Icon: Droplets, title: 'onchain_risk_liquidity', tip: 'onchain_risk_liquidity_tip' },
  buy_tax: { Icon: Percent, title: 'onchain_risk_buy_tax', tip: 'onchain_risk_tax_tip' },
  sell_tax: { Icon: Percent, title: 'onchain_risk_sell_tax', tip: 'onchain_risk_tax_tip' },
  open_source: { Icon: Code, title: 'onchain_risk_open_source', tip: 'onchain_risk_open_source_tip' },
  renounced: { Icon: KeyRound, title: 'onchain_risk_renounced', tip: 'onchain_risk_renounced_tip' },
  mintable: { Icon: Coins, title: 'onchain_risk_mintable', tip: 'onchain_risk_mintable_tip' },
  blacklist: { Icon: Ban, title: 'onchain_risk_blacklist', tip: 'onchain_risk_blacklist_tip' },
  top_10: { Icon: Users, title: 'onchain_risk_top_10', tip: 'onchain_risk_top_10_tip' },
} as const satisfies Record<TokenCheck, { Icon: LucideIcon; title: PlainMessageId; tip: PlainMessageId }>;

/**
 * As a full `Record`, this map needs an icon for a newly added risk level before the code passes
 * the type check. The same holds for the colors below.
 */
const levelIcons: Record<TokenRiskLevel, LucideIcon> = {
  Safe: CircleCheck,
  Warning: CircleAlert,
  Danger: CircleX,
  Unknown: CircleHelp,
};

/**
 * Reads the theme, so it is a hook: components have to call it at each rendering, not inside a
 * condition or a callback.
 */
const useLevelColors = (): Record<TokenRiskLevel, string> => {
  const { green, colorWarning, error, secondary } = useTheme();
  return { Safe: green, Warning: colorWarning, Danger: error, Unknown: secondary };
};

interface RowProps {
  Icon: LucideIcon;
  /**
   * This and `tip` are message ids, not finished texts; `Row` translates them.
   */
  title: PlainMessageId;
  tip: PlainMessageId;
  /**
   * Selects the icon at the end of the row and its color. The children have to color themselves.
   */
  level: TokenRiskLevel;
  /** Result, in the color of its risk level. */
  children: ReactNode;
}

/**
 * Common layout of the checks and of the creator's history: icon, title with explanation, result,
 * level icon. The result is passed as children because a check has one text, whereas the creator's
 * history may consist of several.
 */
const Row = ({ Icon, title, tip, level, children }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // The capital letter is required: JSX would take a lowercase name for a built-in element instead
  // of this variable.
  const Result = levelIcons[level];
  return (
    <View style={style.row}>
      <Icon size={16} color={theme.accentSub} />
      <View style={style.name}>
        <DottedUnderlineText value={st(title)} tip={st(tip)} textStyle={style.title} />
      </View>
      {children}
      <Result size={16} color={useLevelColors()[level]} />
    </View>
  );
};

/** History of the creator's wallet, such as "12L 3R 40D": launched tokens, those that became worthless, deployed contracts. */
const MakerRow = ({ security }: { security: TokenSecurity }) => {
  const st = useStr();
  const style = useStyle(styles);
  const colors = useLevelColors();
  // `level` rates the row as a whole and controls its icon, while each figure has its own color.
  // In "12L 3R 40D", the 3R may thus stand out alone. An empty list is displayed as unknown. The
  // texts also serve as keys, so they must differ within the row.
  const { level, figures } = rateCreator(security);
  return (
    <Row Icon={History} title="onchain_risk_maker" tip="onchain_risk_maker_tip" level={level}>
      {figures.length === 0 && (
        <Text style={[style.value, { color: colors.Unknown }]}>{st('onchain_risk_unknown')}</Text>
      )}
      {figures.map(({ value, riskLevel }) => (
        <Text key={value} style={[style.value, { color: colors[riskLevel] }]}>
          {value}
        </Text>
      ))}
    </Row>
  );
};

interface ChecksProps {
  security: TokenSecurity;
  /** The server warns of this token. `undefined` if that failed to load. */
  hasServerWarning: boolean | undefined;
}

/**
 * Header and rows for loaded data. The warning of the server enters the summary and also gets its
 * own red hint. If it is `undefined`, there is no hint, but `summarizeChecks` still receives that
 * value and can tell it from `false`.
 */
const Checks = ({ security, hasServerWarning }: ChecksProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const colors = useLevelColors();
  // `isUnclear`: there are no findings, but some results are unknown, so the token isn't necessarily safe.
  const { findings, isUnclear } = summarizeChecks(security, hasServerWarning);
  // Three icons for three results: findings come first, then an unclear result, and the check mark
  // remains for neither.
  const ShieldWithoutFindings = isUnclear ? ShieldQuestionMark : ShieldCheck;
  const Shield = findings ? ShieldAlert : ShieldWithoutFindings;
  const { accent } = useTheme();
  // Any finding turns the header to the danger color, whatever the level of its row. An unclear
  // result keeps the accent color and differs by icon and headline.
  const color = findings ? colors.Danger : accent;
  return (
    <View style={style.page}>
      <View style={style.header}>
        <Shield size={20} color={color} />
        <View style={style.words}>
          <Text style={[style.headline, { color }]}>
            {isUnclear ? st('onchain_risk_unknown') : st('onchain_risk_found', { count: findings })}
          </Text>
          {findings === 0 && !isUnclear && <Text style={style.hint}>{st('onchain_risk_none_sub')}</Text>}
        </View>
      </View>
      {hasServerWarning && (
        <WarningHintView isRedHighlight message={st('onchain_token_risky')} style={style.warning} />
      )}
      {(Object.keys(tokenChecks) as TokenCheck[]).map((check) => {
        // The rows follow the order of the keys in `tokenChecks`. A result holds either a message
        // id in `text` or a number in `percent`, which is why the display below tests for `text`.
        const { level, value } = tokenChecks[check](security);
        return (
          <Row key={check} {...checkTexts[check]} level={level}>
            <Text style={[style.value, { color: colors[level] }]}>
              {'text' in value ? st(value.text) : format.percent(value.percent, { sign: undefined })}
            </Text>
          </Row>
        );
      })}
      <MakerRow security={security} />
    </View>
  );
};

/**
 * Separate from the page, so that its queries are created only with a valid address.
 */
const LoadedChecks = ({ token_address }: { token_address: string }) => {
  // Both queries start in the same rendering, before the first return, so neither waits for the
  // other.
  const securityQuery = useQuery(WalletAccountService.getTokenSecurityInfo(token_address));
  const tokenQuery = useQuery(WalletAccountService.getTokenBasicInfo(token_address));
  const { data } = securityQuery;
  // Without security data there is nothing to show, so loading and failure both end here.
  if (!data) return <PageLoadingOrError query={securityQuery} />;
  // Waits for the warning of the server, since the count in the header could otherwise change
  // after it is shown. Only loading holds the page back: if this query fails, the checks appear
  // with an undefined warning.
  if (tokenQuery.isLoading) return <PageLoadingOrError query={tokenQuery} />;
  return <Checks security={data} hasServerWarning={tokenQuery.data?.is_show_alert} />;
};

/** Security checks of a token. */
export default function WalletAccountRiskPage() {
  const st = useStr();
  // After a reload, browsers have lost the parameters.
  const token_address = readAddress(useParams('WalletAccountRiskPage')?.token_address);
  // Without a readable address, a page with the same title replaces the checks, and no request is
  // made.
  if (!token_address) return <UnknownAddressPage title={st('onchain_risk')} />;
  return (
    <Page title={st('onchain_risk')}>
      <LoadedChecks token_address={token_address} />
    </Page>
  );
}

const styles = createStyles((t) => ({
  page: { paddingHorizontal: 18 },
  header: { flexDirection: 'row', gap: 10, paddingVertical: 20 },
  words: { flex: 1, gap: 4 },
  headline: { ...font.large, fontWeight: '700' },
  hint: { ...font.label, color: t.secondary },
  warning: { marginBottom: 16 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 8,
    borderTopWidth: 1,
    borderColor: t.divider,
  },
  name: { flex: 1 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  value: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
}));
