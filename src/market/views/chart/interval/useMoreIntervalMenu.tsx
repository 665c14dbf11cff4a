import { LayoutAnimation, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { Interval } from '@/market/chart/Interval';
import type { MoreButtonProps } from './moreButton';
import { MoreIntervalButton } from './MoreIntervalButton';
import { MoreIntervalButtonV2 } from './MoreIntervalButtonV2';
import { MoreIntervalPanel } from './MoreIntervalPanel';

/** Panels that can be open above a chart. */
export enum FutureKlinePanelKey {
  interval = 'interval',
}

interface Options extends MoreButtonProps {
  onItemSelected: (interval: Interval) => void;
  /** The open panel; "" if there is none. */
  active: string;
  setActive: (panel: FutureKlinePanelKey | '') => void;
  /** Ignored with `useV2`. */
  buttonStyle?: StyleProp<ViewStyle>;
  /** Uses the button with a fixed width. */
  useV2?: boolean;
}

/**
 * Returns the "More" button of the interval tabs and the panel with all intervals, so that the caller can render them in
 * different places.
 */
export const useMoreIntervalMenu = (options: Options) => {
  const { onItemSelected, active, setActive, buttonStyle, useV2 = false, ...button } = options;
  const st = useStr();
  const isOpen = active === FutureKlinePanelKey.interval;
  const toggleMenu = (open = !isOpen) => {
    LayoutAnimation.configureNext(LayoutAnimation.create(150, 'linear', 'opacity'));
    setActive(open ? FutureKlinePanelKey.interval : '');
  };
  const closeMenu = () => toggleMenu(false);

  const menuButton = useV2 ? (
    <MoreIntervalButtonV2 {...button} onPresentMenu={() => toggleMenu()} />
  ) : (
    <MoreIntervalButton {...button} style={buttonStyle} onPresentMenu={() => toggleMenu()} />
  );
  const menuPanel = isOpen ? (
    <View style={StyleSheet.absoluteFill}>
      <Pressable
        role="button"
        aria-label={st('common_close')}
        style={StyleSheet.absoluteFill}
        onPress={closeMenu}
      />
      <MoreIntervalPanel
        selectType={button.interval}
        onSelect={(interval) => {
          onItemSelected(interval);
          closeMenu();
        }}
      />
    </View>
  ) : null;
  return { menuButton, menuPanel, toggleMenu };
};
