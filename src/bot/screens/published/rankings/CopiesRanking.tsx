/*
 * Lists published bots by how often they were copied, loading the ranking through a paged list and
 * opening a bot when its row is pressed.
 */
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useHotBotRankData } from '@/bot/published/rankings/rankings';
import { PagedList } from '@/component/list/PagedList';
import { openPublished } from './openRankedBot';
import { RankedRow } from './RankedRow';

/** Most copied bots. */
export const CopiesRanking = () => {
  const st = useStr();
  const style = useStyle(styles);
  // A bot without copies passes no `text` instead of announcing a count of 0. The rank shown in a
  // row comes from its position in the list.
  return (
    <PagedList
      list={useHotBotRankData()}
      keyExtractor={({ id }) => id}
      renderItem={({ item, index }) => (
        <RankedRow
          bot={item}
          index={index}
          text={item.copies > 0 ? st('rank_copies', { count: item.copies }) : undefined}
          onPress={() => openPublished(item)}
        />
      )}
      contentContainerStyle={style.list}
      emptyState={st('copy_list_none')}
    />
  );
};

const styles = createStyles(() => ({ list: { paddingHorizontal: 16, paddingBottom: 24 } }));
