/*
 * Shows one rebate with its merchant, time and signed amount. The direction gives the sign, and
 * the sign in turn selects the colour, so the two can't disagree.
 */
import { memo } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CardRebate } from '@/card/benefitTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { DateFormatter } from '@/network/date/DateFormatter';

interface Props extends Pick<CardRebate, 'create_at' | 'direction' | 'coin' | 'merchant_name'> {
  /** Amount in `coin`, without a sign. */
  rebate?: string;
  /**
   * Applied after the row's own style, so it can override it.
   */
  style?: StyleProp<ViewStyle>;
}

/**
 * The amount itself has no sign, so the direction is the only source of one.
 */
const signs = { paid: '+', takenBack: '-' } as const;

/** Row of a rebate. It is negative if it was taken back after a refund. */
export const RebateRecord = memo(({ create_at, direction, rebate, coin, merchant_name, style }: Props) => {
  const defaultStyle = useStyle(styles);
  const { formatSigned } = useCardFigures();
  const format = DateFormatter.useDateFormatter();
  // Without a direction the sign is empty, and the amount gets the neutral colour instead of green
  // or red.
  const sign = direction ? signs[direction] : '';
  // These styles come after `amount` in the array. For '+' there is nothing to override, so the
  // green of `amount` remains. For example, `takenBack` gives '-', which selects `revoked`.
  const amountStyles = { '+': undefined, '-': defaultStyle.revoked, '': defaultStyle.unknown };
  return (
    <View style={[defaultStyle.row, style]}>
      <View style={defaultStyle.texts}>
        {merchant_name !== '' && (
          <Text numberOfLines={1} style={defaultStyle.name}>
            {merchant_name}
          </Text>
        )}
        <Text style={defaultStyle.time}>{format(create_at, DateFormatter.DATE_FORMAT.HOUR_SECOND)}</Text>
      </View>
      <Text numberOfLines={1} style={[defaultStyle.amount, amountStyles[sign]]}>
        {formatSigned(sign, rebate, coin)}
      </Text>
    </View>
  );
});
RebateRecord.displayName = 'RebateRecord';

const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  texts: { flex: 1 },
  name: { ...font.body, color: t.accent },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  amount: { ...font.body, fontWeight: '600', color: t.green, fontVariant: ['tabular-nums'] },
  revoked: { color: t.error },
  unknown: { color: t.accent },
}));
