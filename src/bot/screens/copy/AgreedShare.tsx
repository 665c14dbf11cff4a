import { Text } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { shareNotes } from '@/bot/copy/agreedShare';
import { leaderTermsOf, type Named, publishedOrder } from '@/bot/published/publishedBot';
import { useQuery } from '@/network/query/useQuery';

/** Which part of its gain a copy will owe, for the last page before it starts. */
export const AgreedShare = ({ bot }: { bot: Named }) => {
  const style = useStyle(styles);
  const { data } = useQuery(publishedOrder(bot));
  return (
    data &&
    shareNotes(leaderTermsOf(data)).map((note) => (
      <Text key={note} style={style.text}>
        {note}
      </Text>
    ))
  );
};

const styles = createStyles((t) => ({ text: { fontSize: 14, lineHeight: 20, color: t.accent } }));
