import { useLinkBuilder } from '@react-navigation/native';
import type { LucideIcon } from 'lucide-react-native';
import { lazy, type ReactElement, Suspense, useState } from 'react';
import {
  type GestureResponderEvent,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useGuardedPress } from '@/component/button/guardedPress';
import { Constants } from '@/platform/build/constants';
import type { PageBarProps } from '@/platform/page/pageNavigators';

export interface TabFace {
  title: PlainMessageId;
  Icon: LucideIcon;
}

/** Comes with the first tap, and is no loss if it doesn't. */
const PressedIcon = lazy(() =>
  import('./PressedIcon').catch(() => ({ default: ({ children }: { children: ReactElement }) => children })),
);

interface Keys {
  pageX: number;
  metaKey?: boolean;
  ctrlKey?: boolean;
  shiftKey?: boolean;
}
/** With these keys a browser opens a link beside the page that is there. */
const opensBeside = ({ metaKey, ctrlKey, shiftKey }: Keys) => metaKey || ctrlKey || shiftKey;

interface TabProps extends TabFace {
  href?: string;
  isShown: boolean;
  /** It was the last one to be pressed. */
  isPressed: boolean;
  onPress: () => void;
}

const Tab = ({ title, Icon, href, isShown, isPressed, onPress }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { width, height } = useWindowDimensions();
  const isWide = width >= 768 || width > height;
  const meant = useGuardedPress(onPress);
  const press = (event: GestureResponderEvent) => {
    if (opensBeside(event.nativeEvent)) return;
    event.preventDefault();
    meant.onPress?.(event);
  };
  const color = isShown ? theme.accent : theme.secondary;
  const icon = <Icon size={24} color={color} />;
  return (
    <Pressable
      {...{ href }}
      // "tab" is not read out on iPhones.
      role={Constants.isIos ? 'button' : 'tab'}
      aria-selected={isShown}
      accessibilityShowsLargeContentViewer
      accessibilityLargeContentTitle={st(title)}
      android_ripple={{ borderless: true }}
      onPress={press}
      // Browsers would show their menu for links.
      onLongPress={() => {}}
      style={[style.tab, isWide && style.wideTab]}
    >
      <View style={style.icon}>
        {isPressed ? (
          <Suspense fallback={icon}>
            <PressedIcon>{icon}</PressedIcon>
          </Suspense>
        ) : (
          icon
        )}
      </View>
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={1.5}
        style={[style.title, isWide && style.wideTitle, { color }]}
      >
        {st(title)}
      </Text>
    </Pressable>
  );
};

interface Props extends PageBarProps {
  /** How each page is shown, by its name. */
  faces: Partial<Record<string, TabFace>>;
  /** Hears of a tap on a page that isn't shown, before that is. */
  onOpen?: (name: string) => void;
}

/** The way to the pages side by side, below each of them. */
export const BottomBar = ({ state, navigation, insets, faces, onOpen }: Props) => {
  const style = useStyle(styles);
  const { buildHref } = useLinkBuilder();
  const { bottom, left, right } = insets;
  const [pressed, setPressed] = useState<string>();
  return (
    <View
      role="tablist"
      style={[
        style.bar,
        { minHeight: 56 + bottom, paddingBottom: bottom, paddingHorizontal: Math.max(left, right) },
      ]}
    >
      {state.routes.map(({ key, name, params }, place) => {
        const isShown = place === state.index;
        const face = faces[name];
        if (!face) return null;
        return (
          <Tab
            key={key}
            {...face}
            href={buildHref(name, params)}
            isShown={isShown}
            isPressed={name === pressed}
            onPress={() => {
              setPressed(name);
              if (isShown) return;
              onOpen?.(name);
              navigation.navigate(name, params);
            }}
          />
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: {
    flexDirection: 'row',
    backgroundColor: t.bg,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: t.divider,
  },
  tab: { flex: 1, alignItems: 'center', padding: 5 },
  wideTab: { flexDirection: 'row', justifyContent: 'center' },
  icon: { width: 31, height: 28, alignItems: 'center', justifyContent: 'center' },
  // High enough for the marks above and below Hindi letters.
  title: { ...font.tag, textAlign: 'center' },
  wideTitle: { lineHeight: 24, marginStart: 5, marginEnd: 12 },
}));
