import { useEffect, useEffectEvent } from 'react';
import { Text } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { leaderShareNotes } from '@/bot/copy/agreedShare';
import { type BotReference, leaderTermsOf, publishedOrder } from '@/bot/published/publishedBot';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  bot: BotReference;
  /** Called with the displayed share, which is `NaN` if the server omits it. The copy must not start before. */
  onRead: (leaderShare: number) => void;
}

/** The leader's profit share, for the last page before a copy starts. */
export const ProfitShareNotice = ({ bot, onRead }: Props) => {
  // Renders again if the language changes, as `leaderShareNotes` uses `$st`.
  useLocale();
  const style = useStyle(styles);
  const { data, error, refetch } = useQuery(publishedOrder(bot));
  const terms = data && leaderTermsOf(data);
  const share = terms?.leaderShare;
  const notifyRead = useEffectEvent(onRead);
  useEffect(() => {
    if (share !== undefined) notifyRead(share);
  }, [share]);
  if (!terms) return Boolean(error) && <InlineRetry error={error} onRetry={refetch} />;
  return leaderShareNotes(terms).map((note) => (
    <Text key={note} style={style.text}>
      {note}
    </Text>
  ));
};

const styles = createStyles((t) => ({ text: { ...font.body, color: t.accent } }));
