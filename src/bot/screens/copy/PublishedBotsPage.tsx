/*
 * Lists the bots that users have published and opens the page of the one that is pressed. One
 * query supplies the rows, the error and the refresh state of the list. The rows keep the order in
 * which `publishedBots` returns them, as nothing is sorted here. `Row` passes on id and type, and
 * the page it opens needs both to find the bot.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { coinName, percentText, toneOf } from '@/bot/card/figureTexts';
import { type ListedBot, publishedBots } from '@/bot/published/rankings';
import { publishedKindName } from '@/bot/published/record';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { PageHeader } from '@/component/view/PageHeader';
import { useQuery } from '@/network/query/useQuery';

const Row = ({ bot }: { bot: ListedBot }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { id, type, name, leader, base, quote, gain, copies } = bot;
  // `gain` is a fraction of the investment, so it's multiplied by 100 for display: 0.125 becomes
  // 12.5 percent. The tone is taken from the fraction itself.
  const tone = toneOf(gain);
  // A bot without a name, or with an empty one, is titled by its pair, which the second line
  // repeats. The icon takes the part of `base` before the first dot, so "BTC.PERP" gets the icon
  // of "BTC", and a base without a dot is used whole.
  return (
    <TouchableOpacity
      role="link"
      onPress={() => navigate('BotFeedDetail', { hmOrderId: id, hmOrderType: type })}
      style={style.row}
    >
      <IconCoinMarket target={base.split('.')[0]} size={40} />
      <View style={style.words}>
        <Text numberOfLines={1} style={style.name}>
          {name || `${coinName(base)}/${coinName(quote)}`}
        </Text>
        <Text numberOfLines={2} style={style.text}>
          {`${$st('copy_list_by', { name: leader })} · ${$st(publishedKindName(type))} · ${coinName(base)}/${coinName(quote)}`}
        </Text>
      </View>
      <View style={style.end}>
        <Text style={[style.gain, tone !== 'plain' && style[tone]]}>{percentText(gain * 100)}</Text>
        <Text style={style.text}>{`${$st('copy_copies')}: ${$num(copies)}`}</Text>
      </View>
    </TouchableOpacity>
  );
};

/** The bots that others let anybody copy, by what they have gained of their investment. */
export default function PublishedBotsPage() {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  // `bots` is undefined until the first answer. `isFetching` drives the refresh indicator, so it
  // covers the first load as well as later ones.
  const { data: bots, error, isFetching, refetch } = useQuery(publishedBots());
  return (
    <View style={style.page}>
      <PageHeader title={$st('copy_list_title')} />
      <PagedList
        list={{ listData: bots, error, refreshing: isFetching, refresh: () => void refetch() }}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <Row bot={item} />}
        contentContainerStyle={style.list}
        none={$st('copy_list_none')}
      />
    </View>
  );
}

/**
 * `rise` and `fall` are looked up by the result of `toneOf`, so they must keep the names of its
 * tones. They come after `gain` in the style array and so replace its color, while the tone
 * "plain" has no entry and keeps it. Tabular digits have equal widths, which keeps the percentages
 * of different rows aligned.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  row: { minHeight: 72, paddingVertical: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
  end: { alignItems: 'flex-end', gap: 2 },
  gain: {
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
