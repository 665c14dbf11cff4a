/*
 * Draws one tab for each page of the navigator that has an appearance, and opens a page when its
 * tab is tapped. A tap passes the check for modifier keys and the press guard in `Tab`, and then
 * reaches the handler in `BottomBar`, which remembers the tab and navigates. The remembered name
 * is shared by all tabs, so the animated icon is used only for the one pressed last. On the web,
 * the tabs are links as well.
 */
import { useLinkBuilder } from '@react-navigation/native';
import type { LucideIcon } from 'lucide-react-native';
import { lazy, type ReactElement, Suspense, useState } from 'react';
import { type GestureResponderEvent, Pressable, StyleSheet, Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useGuardedPress } from '@/component/button/guardedPress';
import { Constants } from '@/platform/build/constants';
import type { PageBarProps } from '@/platform/page/pageNavigators';

export interface TabAppearance {
  title: PlainMessageId;
  Icon: LucideIcon;
}

/** Loaded on the first tap. If loading fails, the icon isn't animated. */
const PressedIcon = lazy(() =>
  import('./PressedIcon').catch(() => ({ default: ({ children }: { children: ReactElement }) => children })),
);

/**
 * The modifier keys are optional because touches on phones don't have them, and then count as a
 * normal press. `pageX` is never read: it gives the type a required property in common with React
 * Native's touch events. If all properties were optional, TypeScript would reject an event that
 * has none of them.
 */
interface PressEvent {
  pageX: number;
  metaKey?: boolean;
  ctrlKey?: boolean;
  shiftKey?: boolean;
}
/** With these keys, browsers open a link in another tab or window. */
const opensNewTab = ({ metaKey, ctrlKey, shiftKey }: PressEvent) => metaKey || ctrlKey || shiftKey;

interface TabProps extends TabAppearance {
  href?: string;
  /**
   * Differs from `isPressed`: the page shown at the start is current although no tab has been
   * pressed.
   */
  isCurrent: boolean;
  /** The tab that was pressed last. */
  isPressed: boolean;
  onPress: () => void;
}

const Tab = ({ title, Icon, href, isCurrent, isPressed, onPress }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const guardedPress = useGuardedPress(onPress);
  const press = (event: GestureResponderEvent) => {
    // This has to come before `preventDefault`, which would keep the browser from opening the
    // link.
    if (opensNewTab(event.nativeEvent)) return;
    // Without this, the browser would follow `href` in addition to the navigation inside the app.
    event.preventDefault();
    guardedPress.onPress?.(event);
  };
  const color = isCurrent ? theme.accent : theme.secondary;
  // Serves as the fallback and as the child of `PressedIcon`, so the icon stays visible while the
  // animation is loading.
  const icon = <Icon size={24} color={color} />;
  return (
    <Pressable
      // The library's types lack `href`, which browsers support.
      {...{ href }}
      // VoiceOver doesn't announce the role "tab".
      role={Constants.isIos ? 'button' : 'tab'}
      aria-selected={isCurrent}
      accessibilityShowsLargeContentViewer
      accessibilityLargeContentTitle={st(title)}
      android_ripple={{ borderless: true }}
      onPress={press}
      // Prevents the browser's context menu for links.
      onLongPress={() => {}}
      style={style.tab}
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
      <Text numberOfLines={1} maxFontSizeMultiplier={1.5} style={[style.title, { color }]}>
        {st(title)}
      </Text>
    </Pressable>
  );
};

interface Props extends PageBarProps {
  /** Titles and icons by page name. */
  appearances: Partial<Record<string, TabAppearance>>;
  /** Called before another page is opened. */
  onOpen?: (name: string) => void;
}

/** The tab bar at the bottom of the app. */
export const BottomBar = ({ state, navigation, insets, appearances, onOpen }: Props) => {
  const style = useStyle(styles);
  const { buildHref } = useLinkBuilder();
  // The bar grows by the bottom inset: with 34, it is at least 90 high, and 56 of that remain
  // above the padding. Both sides get the larger of the two side insets, so the tabs stay centred
  // if only one side has a cutout.
  const { bottom, left, right } = insets;
  const [pressedTab, setPressedTab] = useState<string>();
  return (
    <View
      role="tablist"
      style={[
        style.bar,
        { minHeight: 56 + bottom, paddingBottom: bottom, paddingHorizontal: Math.max(left, right) },
      ]}
    >
      {state.routes.map(({ key, name, params }, index) => {
        const isCurrent = index === state.index;
        const appearance = appearances[name];
        // Skipped here rather than filtered out beforehand, because `index` has to keep counting
        // all routes to match `state.index`.
        if (!appearance) return null;
        return (
          <Tab
            key={key}
            {...appearance}
            href={Constants.os === 'web' ? buildHref(name, params) : undefined}
            isCurrent={isCurrent}
            isPressed={name === pressedTab}
            onPress={() => {
              // Set before the check below, so a tap on the current tab also marks it as pressed,
              // but neither calls `onOpen` nor navigates.
              setPressedTab(name);
              if (isCurrent) return;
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
  icon: { width: 31, height: 28, alignItems: 'center', justifyContent: 'center' },
  // The line height leaves space for Devanagari vowel signs.
  title: { ...font.tag, textAlign: 'center' },
}));
