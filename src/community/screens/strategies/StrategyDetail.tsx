/*
 * Loads a strategy by the id in the route and shows it under tabs, with a footer that stays in
 * place while the tab's content scrolls. The route can also name the tab to start on, and a stored
 * setting decides otherwise. Without an id the page says that the strategy is unknown, and while
 * data is missing it shows a skeleton or an error with a retry.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { CopyTradeStrategyDetailRouteName } from '@/base/route/names';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type Strategy, useCopyTradeStrategyInfo } from '@/community/strategies/strategy';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { IndicatorCoins } from './IndicatorCoins';
import { StrategyFooter } from './StrategyFooter';
import { StrategyIntro } from './StrategyIntro';
import { StrategySignals } from './StrategySignals';

const {
  StrategyIntro: intro,
  IndicatorCoins: coins,
  StrategySignals: signals,
} = CopyTradeStrategyDetailRouteName;
/**
 * The position in this array is the tab's index in both the top bar and the state. Each `Tab` is
 * rendered with `strategy` as its only prop, so a new one must manage with that.
 */
const tabs = [
  { name: intro, title: 'word_return', Tab: StrategyIntro },
  { name: coins, title: 'strategy_tab_coins', Tab: IndicatorCoins },
  { name: signals, title: 'word_signals', Tab: StrategySignals },
] as const;

/** Index of the named tab. Without a name, that of the default tab, which is a stored setting. -1 for unknown names. */
const indexOf = (routeName: string | undefined) =>
  tabs.findIndex(({ name }) => name === (routeName ?? initialRouteNameInfo.copyTradeStrategyDetail));

/** `screen`: name of the tab to open first. */
const StrategyTabs = ({ strategy, screen }: { strategy: Strategy; screen?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Read only on mount, so a later change of `screen` doesn't move the user to another tab. An
  // unknown name gives -1, which `Math.max` turns into 0, the first tab.
  const [index, selectTab] = useState(() => Math.max(indexOf(screen), 0));
  // The selected tab alone is mounted, and the scroll view is keyed by index. Changing tabs
  // therefore starts at the top and drops the old tab's own state, such as the period chosen in
  // `StrategyIntro`.
  const { Tab } = tabs[index] ?? tabs[0];
  return (
    <>
      <SliderTopBar
        items={tabs.map(({ title }) => ({ title: st(title) }))}
        index={index}
        onSelected={selectTab}
        style={style.tabs}
      />
      <ScrollView key={index} style={style.page} contentContainerStyle={style.content}>
        <Tab strategy={strategy} />
      </ScrollView>
      <StrategyFooter strategy={strategy} />
    </>
  );
};

/** A strategy of an expert, with tabs for its performance, coins and signals. */
export default function StrategyDetail() {
  const { strategyId = '', screen } = useParams('CopyTradeStrategyDetail') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const { data, error, refetch } = useCopyTradeStrategyInfo(strategyId);
  return (
    <View style={style.page}>
      <PageHeader title={data?.name ?? ''} />
      {data && <StrategyTabs key={data.id} strategy={data} screen={screen} />}
      {!strategyId && (
        <EmptyComponent drawing="candles" text={st('strategy_unknown')} style={{ paddingTop: 96 }} />
      )}
      {!data && strategyId !== '' && (
        <PageLoadingOrError isLoading={!error} skeleton={<SkeletonRows />} error={error} onRetry={refetch} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  tabs: { marginHorizontal: 16, marginBottom: 4 },
  content: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 24 },
}));
