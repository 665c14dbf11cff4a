import { memo } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { faceOf } from '@/bot/card/faces';
import { useLeaderTips } from '@/bot/list/leaderNotices';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useValuedBot } from '@/trade_api/live/valuedBots';
import { BotHead } from './BotHead';
import { CardActions } from './CardActions';
import { CardFigures } from './CardFigures';
import { CardTips } from './CardTips';
import { type CardLayout, layoutOf } from './layouts';
import { openBot } from './openBot';
import { useMarketTips } from './useMarketTips';

interface Props {
  /** Of a bot that a list or a page has asked for. */
  id: string;
  layout?: CardLayout;
}

/** One bot of any kind, as it stands at the latest prices. */
export const BotCard = memo(({ id, layout = 'list' }: Props) => {
  const style = useStyle(styles);
  // Its texts are worked out while it is drawn: another language draws it again.
  useStr();
  const bot = useValuedBot(id);
  const marketTips = useMarketTips(bot);
  const leaderTips = useLeaderTips(id);
  const face = bot && faceOf(bot);
  if (!bot || !face) return null;
  const { figures: most, tips: hasTips, isPressable, hasActions } = layoutOf(layout);
  const figures = most ? face.figures(bot).slice(0, most) : [];
  const tips = hasTips ? [...(face.tips?.(bot) ?? []), ...leaderTips, ...marketTips] : [];
  const matter = (
    <>
      <BotHead bot={bot} face={face} />
      {figures.length > 0 && <CardFigures figures={figures} />}
    </>
  );
  return (
    <View style={[style.card, layout === 'overview' && style.open]}>
      {isPressable ? (
        <TouchableOpacity onPress={() => openBot(bot)} style={style.matter}>
          {matter}
        </TouchableOpacity>
      ) : (
        <View style={style.matter}>{matter}</View>
      )}
      <CardTips bot={bot} tips={tips} isPressable={isPressable} />
      {hasActions && <CardActions id={id} />}
    </View>
  );
});

const styles = createStyles((t) => ({
  card: {
    padding: 12,
    gap: 12,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  open: { padding: 0, borderWidth: 0, backgroundColor: 'transparent' },
  matter: { gap: 12 },
}));
