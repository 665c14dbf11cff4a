import X from 'lucide-react-native/icons/x';
import { memo, type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { goBackIfPossible } from '@/component/header/backAction';
import { NavigationRight, type RightProps } from '@/component/header/navigationParts';
import { pxToDp } from '@/component/layout/UiUtils';
import { numberOf } from '@/network/answer/fields';
import { device } from '@/platform/device/device';

// Spare: a piece of the kit that no page shows today.

/** A gap in a row or a column. */
export const Space = ({ width = 0, height = 0 }: { width?: number; height?: number }) => (
  <View style={{ width, height, flexShrink: 0 }} />
);

/** A box that takes all that a view takes: cards are made of it. */
export const ViewEx = (props: ViewProps) => <View {...props} />;

/** Device pixels, as charts report them, in layout units, and back. */
export const px2dp = (size: number): number => size / device.pixelRatio;

export const dp2px = (units: number): number => units * device.pixelRatio;

const sizes: Record<string, number> = { sm: 2.5, md: 5, lg: 20 };

/** A row with room above and below. */
export const WindBlank = ({ size = 'md', children }: { size?: string | number; children?: ReactNode }) => {
  const margin = sizes[size] ?? numberOf(size);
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

/** How large a view has turned out: `const [size, onLayout] = useComponentSize()`. */
export const useComponentSize = () => {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    setSize({ width, height });
  };
  return [size, onLayout] as const;
};

/** The same, with its place in the view around it. */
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
