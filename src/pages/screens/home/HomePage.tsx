import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import { useEffect } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsDrawn } from '@/base/activity/useIsDrawn';
import { navigate } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { lazyView } from '@/component/view/lazyView';
import { PerfReportKey, PerfReportTool } from '@/network/report/PerfReportTool';
import { ExchangeClock } from './ExchangeClock';

const FailedSection = ({ onRetry }: { onRetry: () => void }) => (
  <VButton text={useStr()('list_load_failed')} onPress={onRetry} style={{ marginHorizontal: 16 }} />
);

const HotPairs = lazyView(
  async () => {
    const [pairs] = await Promise.all([import('@/market/screens/search/hot/HotPairs'), loadTexts('pages')]);
    return pairs.default;
  },
  { name: 'home', Problem: FailedSection },
);

/** What the user has, or a word of welcome. */
const HomeBalance = lazyView(
  async () => {
    const [balance] = await Promise.all([import('@/wallet/views/HomeBalance'), loadTexts('pages')]);
    return balance.HomeBalance;
  },
  { name: 'home' },
);

/** Without it the page is still whole. */
const StreamNotice = lazyView(
  async () => {
    const [notice] = await Promise.all([import('@/market/views/waiting/StreamNotice'), loadTexts('pages')]);
    return notice.StreamNotice;
  },
  { name: 'home' },
);

export default function HomePage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent: ink } = useTheme();
  const { top } = useSafeAreaInsets();
  // The page itself comes first, live prices right after it.
  const isDrawn = useIsDrawn();
  useEffect(() => PerfReportTool.stopTrace(PerfReportKey.LAUNCH_HOME_PAGE_SHOW), []);
  return (
    <View style={style.page}>
      <ScrollView contentContainerStyle={[style.content, { paddingTop: top }]}>
        <View style={style.header}>
          <Text style={style.name} role="heading">
            {BuildConfig.getAppShortName()}
          </Text>
          <Pressable
            role="button"
            aria-label={st('home_account')}
            onPress={() => navigate('UserCenterPage')}
            style={style.account}
          >
            <CircleUserRound size={24} color={ink} />
          </Pressable>
        </View>
        <View style={style.balance}>{isDrawn && <HomeBalance.View />}</View>
        <ExchangeClock />
        <View style={style.pairs}>{isDrawn && <HotPairs.View />}</View>
      </ScrollView>
      {isDrawn && <StreamNotice.View />}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingBottom: 24 },
  header: { height: 48, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  name: { fontSize: 20, fontWeight: '600', color: t.accent },
  account: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  // The rows have an edge of their own.
  pairs: { marginHorizontal: -16, marginTop: 16, minHeight: 320 },
  balance: { minHeight: 44, justifyContent: 'center', marginBottom: 12 },
}));
