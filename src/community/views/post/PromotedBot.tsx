/*
 * Renders one row that links to a bot picked from the hot ranking, with a button to dismiss it.
 * The row appears once the ranking has a suitable bot and no recent closing time is stored.
 * Closing writes the time to storage and also sets the state: the state removes the row at once,
 * and the stored time keeps it away on later mounts.
 */
import Bot from 'lucide-react-native/icons/bot';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText } from '@/bot/card/figureTexts';
import { useHotBotRankData } from '@/bot/published/rankings/rankings';
import { isolatedName } from '@/community/people/isolatedName';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { StorageUtils } from '@/network/store/StorageUtils';

const closedAtKey = LocalStorageKey.KEY_PROMOTED_BOT_CLOSED;
/** As a fraction. A lower return would be displayed as 0.00%. */
const minReturn = 0.0001;
const hideDuration = 30 * day;
/**
 * Without a stored time, 0 is subtracted, so the difference is `now()` itself. Closed 10 days ago,
 * 10 * day is below the limit and the row is hidden; at exactly 30 days it may be shown again. A
 * stored text that isn't a number gives NaN, which makes the comparison false.
 */
const isHidden = () => now() - Number(StorageUtils.getString(closedAtKey) ?? 0) < hideDuration;

/** Recommends the most copied bot with a profit. Hidden for 30 days after the user has closed it. */
export const PromotedBot = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Passed uncalled, so React reads the storage when mounting and not on each render. The end of
  // the 30 days is therefore noticed at the next mount.
  const [isClosed, setClosed] = useState(isHidden);
  const { listData } = useHotBotRankData();
  // `find` takes the first match, so the order of the ranking decides which bot wins.
  const bot = listData?.find(({ gain, copies }) => gain >= minReturn && copies > 0);
  // Must stay below the hooks, as React needs the same hooks to run in each render.
  if (isClosed || !bot) return null;
  const close = () => {
    StorageUtils.setString(closedAtKey, String(now()));
    setClosed(true);
  };
  return (
    <View style={style.card}>
      <TouchableOpacity
        role="link"
        onPress={() => navigateTo('BotFeedDetail', { hmOrderId: bot.id, hmOrderType: bot.type })}
        style={style.link}
      >
        <Bot size={16} color={secondary} />
        <View style={style.words}>
          <Text style={style.title} numberOfLines={1}>
            {isolatedName(bot.name) || st('community_promoted')}
          </Text>
          <Text style={style.text}>{st('rank_copies', { count: bot.copies })}</Text>
        </View>
        <Text style={style.gain}>{percentText(bot.gain * 100)}</Text>
        <ForwardArrow size={16} color={secondary} />
      </TouchableOpacity>
      <TouchableOpacity aria-label={st('common_close')} onPress={close} style={style.close}>
        <X size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    margin: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  link: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8, padding: 12 },
  words: { flex: 1, minWidth: 0 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  gain: { ...font.body, fontWeight: '600', color: t.increase, fontVariant: ['tabular-nums'] },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
