/*
 * Renders promotions in the feed as one full-width card, a horizontal row of cards, or a promoted
 * bot on a gradient. The press handlers for promotions come from promotionActionOf; where it
 * returns undefined, the touchable part is disabled and loses its link role. PromotionCard draws
 * both the lone card and the cards of a row, which differ only in their outer style.
 */
import { memo } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { FeedItem, Promotion } from '@/community/feed/feedItem';
import { LinkCard } from '@/component/button/LinkCard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { GradientFill } from '@/component/drawing/GradientFill';
import { openActivity } from '@/component/link/openActivity';
import { DecorativeImage } from '@/component/picture/DecorativeImage';
import { CopyBotCardBotDataView } from './botData';
import { openListedBot } from './CopyBotCard';
import { ListedBotHeader } from './ListedBotHeader';

/** Returns undefined for promotions without a link. */
export const promotionActionOf = (promotion: Promotion) => {
  const { url } = promotion;
  // The link is set again after the spread because the check has narrowed this constant to a
  // defined value, which the type of the promotion itself doesn't express.
  return url ? () => openActivity({ ...promotion, url, placement: 'home_feed' }) : undefined;
};

interface Props {
  promotion: Promotion;
  /** The card is part of a horizontal list. */
  isOneOfMany?: boolean;
}

const PromotionCard = ({ promotion, isOneOfMany = false }: Props) => {
  const style = useStyle(styles);
  const { title, content, image } = promotion;
  const open = promotionActionOf(promotion);
  return (
    <TouchableOpacity
      role={open ? 'link' : 'none'}
      disabled={!open}
      onPress={open}
      style={[style.card, isOneOfMany ? style.oneOfMany : style.alone]}
    >
      {image !== undefined && <DecorativeImage source={image} contentFit="cover" style={style.picture} />}
      <View style={style.words}>
        <Text numberOfLines={2} style={style.title}>
          {title}
        </Text>
        {content !== undefined && (
          <Text numberOfLines={2} style={style.text}>
            {content}
          </Text>
        )}
      </View>
    </TouchableOpacity>
  );
};

/**
 * The memo compares the item by reference, so the card isn't rendered again with its list as long
 * as it gets the same object.
 */
export const ActivityCard = memo(({ item }: { item: Promotion }) => <PromotionCard promotion={item} />);

/** Several promotions in a horizontal list. */
export const ActivityListCard = memo(({ item }: { item: readonly Promotion[] }) => {
  const style = useStyle(styles);
  // The first element also exists in longer lists, hence the check of the length too. A single
  // promotion gets the full width, while two or more become cards that scroll sideways.
  const [singlePromotion] = item;
  if (singlePromotion && item.length === 1) return <PromotionCard promotion={singlePromotion} />;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={style.list}
      contentContainerStyle={style.row}
    >
      {item.map((promotion) => (
        <PromotionCard key={promotion.title} promotion={promotion} isOneOfMany />
      ))}
    </ScrollView>
  );
});

/** A promoted bot. */
export const SpecialCard = memo(({ item }: { item: FeedItem<'special'>['data'] }) => {
  const style = useStyle(styles);
  const { primaryL1, bgSub } = useTheme();
  const { title, content, image, bot } = item;
  // Only the title and the text open the promotion's link. The bot's card below them is a separate
  // target, which works even if the promotion has no link.
  const open = promotionActionOf(item);
  return (
    <View style={[style.card, style.alone, style.special]}>
      <GradientFill colors={[primaryL1, bgSub]} end={[1, 1]} />
      {image !== undefined && <DecorativeImage source={image} contentFit="cover" style={style.corner} />}
      <TouchableOpacity role={open ? 'link' : 'none'} disabled={!open} onPress={open}>
        <Text style={[style.large, image !== undefined && style.beside]}>{title}</Text>
        {content !== undefined && <Text style={style.text}>{content}</Text>}
      </TouchableOpacity>
      <LinkCard onPress={() => openListedBot(bot)} style={style.bot}>
        <ListedBotHeader bot={bot} />
        <CopyBotCardBotDataView bot={bot} showType="small" />
      </LinkCard>
    </View>
  );
});

/**
 * Cards in a row have no margins of their own, as the row adds them: two cards take 16 + 260 + 12
 * + 260 + 16 = 564. In the special card, the corner picture covers the 48 next to the padding, so
 * a title with an end margin of 60 stays 12 away from it.
 */
const styles = createStyles((t) => ({
  card: { overflow: 'hidden', borderRadius: corner.card, backgroundColor: t.bgSub },
  alone: { marginHorizontal: 16, marginBottom: 12 },
  oneOfMany: { width: 260 },
  picture: { width: '100%', aspectRatio: 3, backgroundColor: t.fill },
  words: { padding: 16, gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  list: { flexGrow: 0, marginBottom: 12 },
  row: { gap: 12, paddingHorizontal: 16 },
  special: { padding: 16, gap: 16 },
  large: { ...font.figure, fontWeight: '600', color: t.accent },
  beside: { marginEnd: 60 },
  corner: { position: 'absolute', top: 16, end: 16, width: 48, height: 48, borderRadius: corner.control },
  bot: { padding: 12, gap: 12, borderRadius: corner.control, backgroundColor: t.raised },
}));
