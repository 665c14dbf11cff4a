// Spare: boxes, gaps and measurements for layouts. They are part of the component library, but no page uses them at present.

import X from 'lucide-react-native/icons/x';
import { memo, type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { goBackIfPossible } from '@/component/header/backAction';
import { NavigationRight, type RightProps } from '@/component/header/navigationParts';
import { pxToDp } from '@/component/layout/UiUtils';
import { toNumberOrZero } from '@/network/answer/fields';
import { device } from '@/platform/device/device';

/** A gap in a row or column. */
export const Space = ({ width = 0, height = 0 }: { width?: number; height?: number }) => (
  <View style={{ width, height, flexShrink: 0 }} />
);

/** A plain view, used as the base of cards. */
export const ViewEx = (props: ViewProps) => <View {...props} />;

/**
 * Converts pixels of the screen, as reported by charts, to layout units. Not to be confused with `pxToDp`, which scales lengths of the
 * design to the width of the screen.
 */
export const px2dp = (screenPixels: number): number => screenPixels / device.pixelRatio;

export const dp2px = (units: number): number => units * device.pixelRatio;

const blankSizes: Record<string, number> = { sm: 2.5, md: 5, lg: 20 };

/** A row with blank space above and below it. `size`: height of each space, or a key of `blankSizes`. */
export const WindBlank = ({ size = 'md', children }: { size?: string | number; children?: ReactNode }) => {
  const margin = blankSizes[size] ?? toNumberOrZero(size);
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
  /** The color of the border. */
  shadowColor?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const noBorder = { width: 0, color: 'transparent' };

/** A box with a border, and without a shadow despite its name. Sides without rounded corners have no border, so that boxes can be stacked. */
export const ShadowRadiusBox = ({
  topRadius,
  bottomRadius,
  hasBorder = true,
  shadowColor,
  ...props
}: BoxProps) => {
  const theme = useTheme();
  const border = hasBorder ? { width: 1, color: shadowColor ?? theme.fill } : noBorder;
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
          backgroundColor: theme.fill,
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

/** The measured size of a view: `const [size, onLayout] = useComponentSize()`. */
export const useComponentSize = () => {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    setSize({ width, height });
  };
  return [size, onLayout] as const;
};

/** Same as `useComponentSize`, with the position in the parent view. */
export const useComponentRectangle = () => {
  const [rect, setRect] = useState({ x: 0, y: 0, width: 0, height: 0 });
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => setRect({ ...nativeEvent.layout });
  return [rect, onLayout] as const;
};

export const NavigationRightClose = memo(
  ({ onPress = goBackIfPossible, style }: Omit<RightProps, 'icon' | 'label'>) => {
    const st = useStr();
    const { accent } = useTheme();
    return (
      <NavigationRight
        icon={<X size={22} color={accent} />}
        label={st('common_close')}
        onPress={onPress}
        style={style}
      />
    );
  },
);
