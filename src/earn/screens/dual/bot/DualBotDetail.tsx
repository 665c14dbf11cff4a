/*
 * Page of a single bot with a header, tabs and a footer with actions. The outer component loads
 * the record by ID and chooses between content, placeholder and error. The inner one holds the
 * selected tab and passes the same bot to the tab's component and to the actions, so both work on
 * the same record.
 */
import { type ComponentType, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import type { PlainMessageId } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useDualBot } from '@/earn/dual/bot/autoHooks';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { strategies } from '@/earn/dual/strategies/strategies';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { ArbitrageReport } from './ArbitrageReport';
import { BotActions } from './BotActions';
import { CashRecords } from './CashRecords';
import { OrderOverview } from './OrderOverview';
import { Params } from './Params';

/**
 * `satisfies` checks that each component can be rendered with just a bot, while the literal keys
 * remain available for `TabName`.
 */
const tabs = {
  overview: { title: 'dual_bot_tab_overview', Tab: OrderOverview },
  rounds: { title: 'dual_bot_tab_rounds', Tab: ArbitrageReport },
  cash: { title: 'dual_bot_tab_cash', Tab: CashRecords },
  params: { title: 'dual_bot_tab_params', Tab: Params },
} as const satisfies Record<string, { title: PlainMessageId; Tab: ComponentType<{ bot: DualAutoBotOrder }> }>;
type TabName = keyof typeof tabs;
/** The order on the page. A new tab has to be added here, too. */
const tabNames: TabName[] = ['overview', 'rounds', 'cash', 'params'];

const Bot = ({ bot }: { bot: DualAutoBotOrder }) => {
  const { st, nameOf } = useDualTexts();
  const style = useStyle(styles);
  // Lives as long as this component is mounted, so an updated record doesn't reset the tab.
  const [selectedTab, selectTab] = useState<TabName>('overview');
  const { Tab } = tabs[selectedTab];
  // `currency` is the quote coin. `origin_dual_type`, the side of the first investment, can be missing.
  const { base, currency, sub_order_type, origin_dual_type = 'DUAL_CURRENCY' } = bot;
  // The scroll view has the tab as its key. Changing tabs therefore creates a new one that starts
  // at the top, instead of keeping the offset of the previous tab. This also discards any state
  // inside the old tab.
  return (
    <View style={style.page}>
      <View style={style.head}>
        <IconCoinMarket target={base} size={32} />
        <View style={style.words}>
          <Text role="heading" style={style.name}>{`${nameOf(base)}/${nameOf(currency)}`}</Text>
          <Text style={style.kind}>{st(strategies[sub_order_type].title[origin_dual_type])}</Text>
        </View>
      </View>
      <ChoicePills
        choices={tabNames.map((key) => ({ key, title: st(tabs[key].title) }))}
        chosen={selectedTab}
        onChoose={selectTab}
      />
      <ScrollView key={selectedTab} style={style.page} contentContainerStyle={style.content}>
        <Tab bot={bot} />
      </ScrollView>
      <PageFooter>
        <BotActions bot={bot} />
      </PageFooter>
    </View>
  );
};

/** Page of one of the user's dual investment bots. */
export const DualBotDetail = ({ id }: { id: string }) => {
  const { data: bot, isLoading, error, refetch } = useDualBot(id);
  // Checked before loading and errors, so that a bot that is already available stays on the page
  // if a later request is running or fails.
  if (bot) return <Bot bot={bot} />;
  if (isLoading) return <SkeletonRows hasIcons={false} />;
  // Loading has been handled above, so what remains is a request that ended without a bot.
  return <PageLoadingOrError isLoading={false} error={error} onRetry={refetch} />;
};

/**
 * `page` is used for the whole page and for the scroll view, which thus fills the space between
 * the tabs and the footer.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingTop: 8 },
  words: { flex: 1 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  kind: { ...font.label, color: t.secondary },
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 24 },
}));
