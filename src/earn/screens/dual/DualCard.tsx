/*
 * Lays out a framed card: a head with icon, title and tag, then the optional figures, children and
 * button. The head is built once and placed either in a link, if there is an onPress, or in a
 * plain view. The link covers the head alone, so that what stands below it handles its own
 * touches.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { Card } from '@/component/layout/Card';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';

interface Props {
  coin: string;
  /** The other coin in which the investment can be paid out. */
  currency?: string;
  title: string;
  /**
   * Undefined leaves the line out. An empty text still renders it, but isn't joined to the label
   * of the link.
   */
  description?: string;
  /** Shown beside the title. */
  tag?: ReactNode;
  /**
   * An empty array still renders the grid, as just undefined leaves it out.
   */
  figures?: readonly GridValue[];
  children?: ReactNode;
  /** Button for an action that doesn't need the detail page. */
  action?: { text: string; isBusy?: boolean; onPress: () => void };
  /** Opens the detail page. */
  onPress?: () => void;
}

/** Card of a dual investment, of a bot, or of a coin. */
export const DualCard = ({
  coin,
  currency,
  title,
  description,
  tag,
  figures,
  children,
  ...actions
}: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { action, onPress } = actions;
  // A fragment, so that icon, words and tag become direct children of the row around them, whose
  // gap and alignment then apply in both variants.
  const head = (
    <>
      <DualProductCoinIcon base={coin} quote={currency} imageSize={32} />
      <View style={style.words}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {description !== undefined && <Text style={style.description}>{description}</Text>}
      </View>
      {tag}
    </>
  );
  // The label stands in for the texts inside the link, so it has to repeat the title and the
  // description. The tag isn't part of it: what the tag says must be found elsewhere by users of a
  // screen reader.
  return (
    <Card isFramed>
      {onPress ? (
        <TouchableOpacity
          role="link"
          aria-label={description ? `${title}, ${description}` : title}
          onPress={onPress}
          style={style.head}
        >
          {head}
          <ForwardArrow size={16} color={secondary} />
        </TouchableOpacity>
      ) : (
        <View style={style.head}>{head}</View>
      )}
      {figures && <FigureGrid figures={figures} />}
      {children}
      {action && (
        <VButton
          text={action.text}
          loading={action.isBusy}
          onPress={action.onPress}
          style={style.action}
          textStyle={style.actionText}
        />
      )}
    </Card>
  );
};

/**
 * The words take the width that icon, tag and arrow leave, which keeps these at the edges and
 * wraps a long title.
 */
const styles = createStyles((t) => ({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  action: { minHeight: 40 },
  actionText: { fontSize: 14 },
  description: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
