/*
 * Puts a list of running loans under a banner for taking out another one and a heading that links
 * to past loans. The list hands its orders to the `header` callback, so the emphasis of the banner
 * follows the same data as the cards below it. The page itself holds no state: the list loads the
 * orders, and the form for a new loan opens in a sheet of its own.
 */
import History from 'lucide-react-native/icons/history';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { isOverdue } from '@/earn/lending/loanState';
import { ifTradingAllowed } from '@/earn/screens/product/gates';
import { SLendOrderPage } from './SLendOrderPage';

/** Card with a button for a new loan. It isn't primary while loans load, or if the user should repay an overdue one first. */
const SLendListBanner = ({ isPrimary }: { isPrimary: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `ifTradingAllowed` decides whether its callback runs. The code of the sheet is imported inside
  // that callback, so it isn't loaded together with this page.
  return (
    <View style={style.banner}>
      <Text style={style.bannerText}>{st('structured_lend_banner_text')}</Text>
      <VButton
        type={isPrimary ? VButtonType.primary : VButtonType.default}
        text={st('structured_lend_new')}
        onPress={() => void ifTradingAllowed(() => openLazySheet(() => import('./TakeLoanSheet'), {}))}
        style={[style.button, !isPrimary && style.raised]}
      />
    </View>
  );
};

/**
 * Heading of the list, with a link to the past loans at the end of the same row.
 */
const SLendSectionHeader = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {st('structured_lend_order_list_title')}
      </Text>
      <TouchableOpacity role="link" onPress={() => navigate('SLendHistoryOrderPage')} style={style.entry}>
        <History size={16} color={secondary} />
        <Text style={style.entryText}>{st('future_history_data')}</Text>
      </TouchableOpacity>
    </View>
  );
};

/** Page with running loans, and ended ones whose collateral can be collected. `SLendOrderPage` is only the list on it. */
export default function StructuredLendOrderPage() {
  // `orders?.some(isOverdue)` is undefined without orders, and undefined isn't `false`, so the
  // button starts out unemphasized. An empty list gives `false`, which makes it primary. One
  // overdue loan among three gives `true`, which doesn't.
  return (
    <SignedInPage title={useStr()('structured_lend_title')}>
      <SLendOrderPage
        orderStatus="running"
        header={(orders) => (
          <>
            <SLendListBanner isPrimary={orders?.some(isOverdue) === false} />
            <SLendSectionHeader />
          </>
        )}
      />
    </SignedInPage>
  );
}

/**
 * The title has `flexShrink`, so a long translation wraps instead of pushing the history link out
 * of the row.
 */
const styles = createStyles((t) => ({
  banner: {
    gap: 4,
    padding: 16,
    marginTop: 8,
    marginHorizontal: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  button: { marginTop: 8 },
  // In light mode, the default button has the color of the banner.
  raised: { backgroundColor: t.raised },
  bannerText: { ...font.label, color: t.accentSub },
  section: {
    minHeight: 56,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  entry: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  entryText: { ...font.body, color: t.secondary },
}));
