/*
 * Loads the published order of a bot, displays the notes on its profit share and reports that
 * share to the parent. Text and reported number come from the same `terms`, so they can't differ.
 */
import { useEffect, useEffectEvent } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { shareNotes } from '@/bot/copy/agreedShare';
import { leaderTermsOf, type Named, publishedOrder } from '@/bot/published/publishedBot';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  bot: Named;
  /** Hears which part stands there: nothing may start before. */
  onRead: (leaderShare: number) => void;
}

/** Which part of its gain a copy will owe, for the last page before it starts. */
export const AgreedShare = ({ bot, onRead }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { data, isError, isFetching, refetch } = useQuery(publishedOrder(bot));
  const terms = data && leaderTermsOf(data);
  const share = terms?.leaderShare;
  // Calls the latest `onRead` without being a dependency of the effect, so a parent that passes a
  // new function on each render doesn't get repeated reports.
  const tell = useEffectEvent(onRead);
  useEffect(() => {
    // A share of 0 is reported too. Only missing terms hold the report back.
    if (share !== undefined) tell(share);
  }, [share]);
  // Nothing is shown during loading or a retry.
  if (!terms)
    return (
      isError &&
      !isFetching && (
        <EmptyComponent
          text={st('list_load_failed_empty')}
          buttonText={st('common_try_again')}
          onPress={() => void refetch()}
        />
      )
    );
  return shareNotes(terms).map((note) => (
    <Text key={note} style={style.text}>
      {note}
    </Text>
  ));
};

const styles = createStyles((t) => ({ text: { ...font.body, color: t.accent } }));
