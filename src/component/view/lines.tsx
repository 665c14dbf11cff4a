/*
 * Layout pieces for lists and cards: a thin divider, a row with vertical margins, and a box whose
 * top and bottom edges are styled separately. They hold no state; colours come from the theme or
 * are picked by `isLight`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { pxToDp } from '../layout/UiUtils';

/**
 * Two device pixels, but at most 1: a hairline of 1/3 gives 2/3, while a hairline of 1 would give
 * 2 and is capped.
 */
export const GlobalHairLineWidth = Math.min(StyleSheet.hairlineWidth * 2, 1);

/** A line between rows. */
export const HorizontalDivider = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const { isLight } = useTheme();
  const line = {
    width: '100%',
    height: GlobalHairLineWidth,
    backgroundColor: isLight ? '#F2F4F7' : '#17181A',
  } as const;
  return <View style={[line, style]} />;
};

const sizes: Record<string, number> = { sm: 2.5, md: 5, lg: 20 };

/** A row with room above and below. */
export const WindBlank = ({ size = 'md', children }: { size?: string | number; children?: ReactNode }) => {
  // A name is looked up first, then the value is read as a number: 'lg' gives 20, '12' gives 12,
  // and an unknown word becomes NaN and so 0.
  const margin = sizes[size] ?? (Number(size) || 0);
  return (
    <View
      style={{
        width: '100%',
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        marginVertical: margin,
      }}
    >
      {children}
    </View>
  );
};

interface BoxProps {
  topRadius?: boolean;
  bottomRadius?: boolean;
  hasBorder?: boolean;
  /**
   * Colours the border, not a shadow; `theme.fill` is used without it.
   */
  shadowColor?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const noBorder = { width: 0, color: 'transparent' };

/** A framed box; a side without round corners is open, so that boxes can follow each other. */
export const ShadowRadiusBox = ({
  topRadius,
  bottomRadius,
  hasBorder = true,
  shadowColor,
  ...props
}: BoxProps) => {
  const theme = useTheme();
  const border = hasBorder ? { width: 1, color: shadowColor ?? theme.fill } : noBorder;
  // An open side loses its border as well as its corners, so stacked boxes show no line at the
  // join. This is merged after `props.style`, so a caller can't bring that border back.
  const top = topRadius
    ? { borderTopStartRadius: pxToDp(10), borderTopEndRadius: pxToDp(10) }
    : { borderTopWidth: noBorder.width, borderTopColor: noBorder.color };
  const bottom = bottomRadius
    ? { borderBottomStartRadius: pxToDp(10), borderBottomEndRadius: pxToDp(10) }
    : { borderBottomWidth: noBorder.width, borderBottomColor: noBorder.color };
  return (
    <View
      style={[
        {
          backgroundColor: theme.dialogTitleBackground,
          borderWidth: border.width,
          borderColor: border.color,
        },
        props.style,
        top,
        bottom,
      ]}
    >
      {props.children}
    </View>
  );
};
