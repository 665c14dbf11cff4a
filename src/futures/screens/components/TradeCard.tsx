import type { ComponentType, ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { actionLabel } from '@/component/button/actionLabel';
import { ShareButton } from '@/component/button/ShareButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { FigureGrid, type GridValue } from '@/component/row/FigureGrid';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { TagView } from '@/component/text/TagView';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PairName } from '@/market/views/pair/PairName';
import { MarketNotice } from '@/market/views/placeholders/MarketNotice';
import { changeFuturesPageSymbol } from '@/order/tradePage';
import { DemoTag } from './DemoTag';

export interface CardAction {
  text: string;
  /** A stable key for a button whose text changes, for example with a count. With a new key, it would lose the focus. */
  id?: string;
  /** Replaces the text where space is short: an icon, or a single Chinese character. */
  mark?: ComponentType<{ size: number; color: string }> | string;
  onPress: () => void;
  isBusy?: boolean;
  disabled?: boolean;
}

interface Props {
  /** The displayed pair, such as "BTC.PERP/USDT". */
  symbol: string;
  /** The traded pair, which the name opens, if it differs from the displayed one. */
  traded?: string;
  /** A label in the colour of its direction, such as "Long". */
  tag?: { text: string; isRise: boolean };
  /** Leverage or state. */
  note?: string;
  /** Shares the position or order, so that other users can copy it. */
  onShare?: () => void;
  /** Rendered at the end of the first line. */
  aside?: ReactNode;
  figures: readonly GridValue[];
  /** Says what happens next. */
  tip?: string;
  /** Describes a problem. A tap opens the page or sheet that solves it. */
  warning?: { text: string; onPress: () => void };
  actions?: readonly CardAction[];
}

interface ActionButtonProps {
  action: CardAction;
  /** Texts that tell screen readers which card the button belongs to. */
  owner: readonly (string | undefined)[];
}

const ActionButton = ({ action, owner }: ActionButtonProps) => {
  const { text, mark, onPress, isBusy = false, disabled = false } = action;
  const Label = mark ?? text;
  const style = useStyle(styles);
  const { secondarySub, accent } = useTheme();
  const isDisabled = isBusy || disabled;
  return (
    <TouchableOpacity
      role="button"
      aria-label={actionLabel(text, ...owner)}
      aria-busy={isBusy}
      disabled={isDisabled}
      hitSlop={mark ? { top: 6, bottom: 6, left: 4, right: 4 } : { top: 6, bottom: 6 }}
      onPress={onPress}
      style={[style.action, mark ? style.small : style.wide]}
    >
      {typeof Label === 'string' ? (
        <Text
          numberOfLines={2}
          maxFontSizeMultiplier={1.3}
          style={[style.actionText, isDisabled && style.disabledText]}
        >
          {Label}
        </Text>
      ) : (
        <Label size={16} color={isDisabled ? secondarySub : accent} />
      )}
    </TouchableOpacity>
  );
};

/** The common layout of positions and orders: the pair, a grid of values and the actions. */
export const TradeCard = ({ symbol, traded = symbol, tag, note, onShare, aside, ...card }: Props) => {
  const { figures, tip, warning, actions } = card;
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { baseDisplay, quoteDisplay } = useSymbolWithDefault(symbol);
  const pair = useSymbolWithDefault(traded);
  const texts = figures.flatMap(({ value }) => (typeof value === 'string' ? value : []));
  // Includes some values, as several cards can show the same pair.
  const owner = [`${baseDisplay}/${quoteDisplay}`, tag?.text, ...texts.slice(0, 2)];
  return (
    <View style={style.card}>
      {/* Cards without actions have ended and no longer depend on the market. */}
      {actions && actions.length > 0 && <MarketNotice symbol={pair} isInset />}
      <View style={style.header}>
        <View style={style.title}>
          <View style={style.name}>
            <TouchableOpacity
              hitSlop={{ top: 12, bottom: 12, left: 16 }}
              onPress={() => changeFuturesPageSymbol(traded)}
              style={style.pair}
            >
              <PairName coin={baseDisplay} quote={quoteDisplay} />
              <ForwardArrow size={16} color={secondary} />
            </TouchableOpacity>
            {onShare && <ShareButton isInline owner={actionLabel('', ...owner)} onPress={onShare} />}
          </View>
          <View style={style.tags}>
            {tag && <TagView style={tag.isRise ? style.rise : style.fall}>{tag.text}</TagView>}
            {note !== undefined && <TagView>{note}</TagView>}
            <DemoTag symbol={symbol} quoteDisplay={quoteDisplay} />
          </View>
        </View>
        {aside}
      </View>
      <FigureGrid figures={figures} />
      {tip !== undefined && <Text style={style.tip}>{tip}</Text>}
      {warning && (
        <DottedUnderlineText value={warning.text} textStyle={style.warning} onPress={warning.onPress} />
      )}
      {actions && actions.length > 0 && (
        <View style={style.actions}>
          {actions.map((action) => (
            <ActionButton key={action.id ?? action.text} action={action} owner={owner} />
          ))}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { paddingVertical: 16, gap: 12, borderBottomWidth: 1, borderColor: t.divider },
  header: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1, alignItems: 'flex-start', gap: 4 },
  name: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  pair: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  tip: { ...font.label, color: t.secondary },
  warning: { ...font.label, color: t.colorWarning },
  actions: { flexDirection: 'row', gap: 8 },
  action: {
    minHeight: 32,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    backgroundColor: t.fill,
  },
  // Buttons are as wide as their text and share the remaining space, which keeps long texts on one line.
  wide: { flexGrow: 1, flexShrink: 1 },
  small: { width: 32 },
  actionText: { ...font.label, fontWeight: '600', color: t.accent, textAlign: 'center' },
  disabledText: { color: t.secondarySub },
}));
