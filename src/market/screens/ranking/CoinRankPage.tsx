/*
 * Shows three tabs and below them the ranking that belongs to the selected one. The value tab has
 * its own list, while gainers and losers share one that differs only in its direction. Only the
 * selected ranking is mounted, so the others do no work in the meantime.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';
import { NewTabBarItem } from '@/component/tabs/NewTabBarItem';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { CoinCapList } from './CoinCapList';
import { TickerRankList } from './TickerRankList';

/**
 * The ids are also compared as literals in the page below: an id other than value or gainers is
 * shown as a ranking of losers.
 */
const rankings = [
  { id: 'value', title: 'word_market_cap' },
  { id: 'gainers', title: 'ranking_gainers' },
  { id: 'losers', title: 'ranking_losers' },
] as const;

/** Page with rankings by market capitalization and by price change. */
export default function CoinRankPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Typed as string because the tab item hands back its key as a plain string.
  const [selectedId, setSelectedId] = useState<string>('value');
  // The key on TickerRankList makes gainers and losers separate instances, so switching between
  // them starts a fresh list instead of keeping the scroll position of the other.
  return (
    <View style={style.page}>
      <PageHeader title={st('ranking_title')} />
      <View role="tablist" style={style.tabs}>
        {rankings.map(({ id, title }) => (
          <NewTabBarItem
            key={id}
            tabKey={id}
            title={st(title)}
            selected={id === selectedId}
            onSelect={setSelectedId}
          />
        ))}
      </View>
      {selectedId === 'value' ? (
        <CoinCapList />
      ) : (
        <TickerRankList key={selectedId} descending={selectedId === 'gainers'} />
      )}
      <StreamNotice />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  tabs: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 18, paddingVertical: 8 },
}));
