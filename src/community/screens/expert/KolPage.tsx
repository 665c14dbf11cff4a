import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useParams } from '@/base/route/useParams';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useFetchPermissionInfo } from '@/community/moderation';
import { type Expert, useTradePublisher as useExpert } from '@/community/people/expert';
import { useAllStrategies } from '@/community/strategies/strategy';
import { PostsSkeleton } from '@/community/views/post/Posts';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { lazyView } from '@/component/loading/lazyView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { ExpertSkeleton } from './ExpertSkeleton';
import { ExpertStrategies } from './ExpertStrategies';
import { type ExpertTab, hiddenReasonOf, useInitialTab } from './expertTabs';
import { Ideas } from './Ideas';
import { KolHeader } from './KolHeader';

const { View: Bots } = lazyView(
  async () => {
    const [{ ExpertBots }] = await Promise.all([
      import('@/bot/screens/published/ofExpert/ExpertBots'),
      loadTexts('bot'),
    ]);
    return ExpertBots;
  },
  { name: 'bots of an expert', fallback: <SkeletonRows /> },
);

/** For a new tab, also update `expertTabs.ts`, which decides who can see it and which tab opens first. */
const tabs = [
  { key: 'ideas', title: 'kol_ideas' },
  { key: 'copyBot', title: 'kol_copy_bots' },
  { key: 'runningBot', title: 'kol_running_bots' },
  { key: 'closedBot', title: 'kol_closed_bots' },
] as const;

interface TabContentProps {
  expert: Expert;
  isOwn: boolean;
  tab: ExpertTab;
}

/** Content of a tab, or the reason why it is hidden from the user. */
const TabContent = ({ expert, isOwn, tab }: TabContentProps) => {
  const st = useStr();
  const { hint } = useStyle(styles);
  const reason = hiddenReasonOf(tab, { expert, isOwn });
  if (reason) return <Text style={hint}>{st(reason)}</Text>;
  if (tab === 'ideas') return <Ideas id={expert.id} />;
  return <Bots key={tab} userId={expert.id} kind={tab} isOwn={isOwn} />;
};

const Page = ({ expert }: { expert: Expert }) => {
  const st = useStr();
  const { bottom } = useSafeAreaInsets();
  const isOwn = useAccountInfoUserId() === expert.id;
  const [tab, setTab] = useState<ExpertTab>();
  const initialTab = useInitialTab({ expert, isOwn }, tab === undefined);
  // Once selected, the tab stays, whatever loads later.
  if (tab === undefined && initialTab) setTab(initialTab);
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <KolHeader expert={expert} isOwn={isOwn} />
      <ExpertStrategies id={expert.id} />
      <ChoicePills
        choices={tabs.map(({ key, title }) => ({ key, title: st(title) }))}
        chosen={tab}
        onChoose={setTab}
      />
      {tab ? <TabContent {...{ expert, isOwn, tab }} /> : <PostsSkeleton />}
    </ScrollView>
  );
};

/** Profile of an expert ("KOL" in names) or of any other user, with their posts and bots. */
export default function KolPage() {
  const { kolUserId = '' } = useParams('KolPage') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  // Loads the user's rights as a moderator.
  useFetchPermissionInfo();
  // Load the strategies with the page: they are above the tabs, which would move otherwise.
  useAllStrategies();
  const { data, error, isSuccess, refetch } = useExpert(kolUserId);
  // A response without data means that there is no such user.
  const isUnknownUser = !kolUserId || isSuccess;
  return (
    <View style={style.page}>
      <PageHeader title={st(!data || data.isExpert ? 'kol_page' : 'kol_page_person')} />
      {data && <Page key={data.id} expert={data} />}
      {!data && isUnknownUser && (
        <EmptyComponent drawing="person" text={st('kol_unknown')} style={{ paddingTop: 96 }} />
      )}
      {!data && !isUnknownUser && (
        <PageLoadingOrError
          isLoading={!error}
          skeleton={<ExpertSkeleton />}
          error={error}
          onRetry={refetch}
        />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  hint: {
    paddingVertical: 48,
    paddingHorizontal: 32,
    ...font.body,
    color: t.accentSub,
    textAlign: 'center',
  },
}));
