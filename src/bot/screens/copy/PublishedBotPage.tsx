/*
 * Shows a published bot in two tabs: the form to copy it, and `MyCopies` for the same bot. The
 * route's parameters name the bot by id and type, and without both the page says that the bot is
 * unknown. `Bot` waits for the markets, then reads the bot and hands it to `CopyForm`. The
 * selected tab alone is mounted, so switching tabs unmounts the other one.
 */
import { lazy, Suspense, useState } from 'react';
import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { publishedBot } from '@/bot/published/record';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { PageToCome } from '@/component/view/PageToCome';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { WaitForMarkets } from '@/market/views/waiting/WaitForMarkets';
import { useQuery } from '@/network/query/useQuery';
import { BotListSkeleton } from '../list/BotListSkeleton';
import { CopyForm } from './CopyForm';

/**
 * Loaded when the second tab is first opened, which is why that tab needs the `Suspense` around
 * it.
 */
const MyCopies = lazy(() => import('../published/copies/MyCopies'));

const Bot = ({ id, type }: { id: string; type: string }) => {
  const st = useStr();
  // Its settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const {
    data: bot,
    isSuccess,
    isFetching,
    refetch,
  } = useQuery({ ...publishedBot({ id, type }), enabled: hasMarkets });
  // The order of these checks matters. The query is disabled without markets, so that case comes
  // first. A bot that was read keeps its form during a later fetch, as `isFetching` is looked at
  // last. Success without a bot means that there is none with this id and type. What remains is
  // loading or a failure, which offers a retry.
  if (!hasMarkets) return <WaitForMarkets />;
  if (bot) return <CopyForm bot={bot} />;
  if (isSuccess) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  return <PageToCome isLoading={isFetching} onRetry={refetch} />;
};

/** A bot that its owner lets others copy, and all that it takes to do so. */
export default function PublishedBotPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { hmOrderId: id, hmOrderType: type, defaultIndex } = useParams('BotFeedDetail') ?? {};
  // Both 1 and '1' open the second tab. Anything else, including a missing parameter, which
  // becomes `NaN`, opens the first. This is just the initial value: later changes of the parameter
  // don't move the tab.
  const [tab, setTab] = useState(Number(defaultIndex) === 1 ? 1 : 0);
  return (
    <View style={style.page}>
      <PageHeader title={st('copy_button')} />
      {id && type ? (
        <>
          <SliderTopBar
            items={[{ title: st('copy_button') }, { title: st('copies_title') }]}
            index={tab}
            onSelected={setTab}
            style={style.tabs}
          />
          {tab === 0 ? (
            <Bot key={id} id={id} type={type} />
          ) : (
            <Suspense fallback={<BotListSkeleton />}>
              <MyCopies bot={{ id, type }} />
            </Suspense>
          )}
        </>
      ) : (
        <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  tabs: { marginHorizontal: 16 },
}));
