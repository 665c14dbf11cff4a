import {
  type ReactElement,
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { type StyleProp, Text, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Popover, PopoverMode, PopoverPlacement, Rect } from '@/component/overlay/popover';
import { onBackButton } from '@/platform/page/backButton';
import { holdFocus } from '@/platform/page/holdFocus';
import { placeInWindow } from '@/platform/page/placeInWindow';

export interface DropDownItem {
  key: string;
  title?: string;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  disabled?: boolean;
  /** Drawn in place of the row; a function gets the means to open and close the menu. */
  children?: ReactElement | ((toggle: (isOpen?: boolean) => void) => ReactElement);
}

interface DrawnProps {
  what: NonNullable<DropDownItem['children']>;
  toggle: (isOpen?: boolean) => void;
}

const Drawn = ({ what, toggle }: DrawnProps) => (typeof what === 'function' ? what(toggle) : what);

interface MenuProps {
  label: string;
  isChoice: boolean;
  onBack: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Holds the keyboard while it is open. The way back leads out of the menu, not of the sheet around it. */
const Menu = ({ label, isChoice, onBack, style, children }: MenuProps) => {
  const menu = useRef<View>(null);
  useEffect(() => holdFocus(menu.current), []);
  const goBack = useEffectEvent(() => {
    onBack();
    return true;
  });
  useEffect(() => onBackButton(() => goBack()), []);
  return (
    <View
      ref={menu}
      role={isChoice ? 'radiogroup' : 'menu'}
      aria-label={label}
      style={[useStyle(styles).menu, style]}
    >
      {children}
    </View>
  );
};

interface Props {
  ref?: Ref<{ dismiss: () => void }>;
  children: ReactNode;
  dropDownItems: DropDownItem[];
  contentStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  keyStr?: string;
  /** What is chosen here, for those who can't see it: names the menu, too. */
  label: string;
  /** The items are radio buttons. */
  isChoice?: boolean;
}

/** Opens a short menu right under what was pressed. */
export const DropDownView = (props: Props) => {
  const { ref, children, dropDownItems, contentStyle, style, keyStr, label, isChoice = false } = props;
  const own = useStyle(styles);
  const trigger = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  const [place, setPlace] = useState<Rect>();
  const { width } = useWindowDimensions();
  // The popover reckons from the left, but starts from the right where lines do.
  const isRightToLeft = useRightToLeft();
  const toggle = (next = !isOpen) => {
    keyboardDismiss();
    placeInWindow(trigger.current, (...rect) => {
      setPlace(new Rect(...rect));
      setOpen(next);
    });
  };
  useImperativeHandle(ref, () => ({ dismiss: () => toggle(false) }));

  return (
    <View key={keyStr} ref={trigger} style={[own.place, style]}>
      <TouchableOpacity
        aria-label={label}
        aria-expanded={isOpen}
        disabled={dropDownItems.length === 0}
        hitSlop={{ top: 8, bottom: 8 }}
        onPress={() => toggle()}
        style={own.trigger}
      >
        {children}
      </TouchableOpacity>
      <Popover
        aria-label={label}
        from={place}
        mode={PopoverMode.RN_MODAL}
        placement={[PopoverPlacement.BOTTOM, PopoverPlacement.TOP]}
        isVisible={isOpen}
        onRequestClose={() => toggle(false)}
        offset={1}
        arrowSize={{ width: 0, height: 0 }}
        backgroundStyle={own.behind}
        popoverStyle={[
          own.popover,
          isRightToLeft && { transform: [{ translateX: -width }, { translateX: '100%' }] },
        ]}
        animationConfig={{ duration: 120 }}
      >
        <Menu label={label} isChoice={isChoice} onBack={() => toggle(false)} style={contentStyle}>
          {dropDownItems.map(({ key, title, children: custom, ...item }) => {
            if (custom) return <Drawn key={key} what={custom} toggle={toggle} />;
            return (
              <TouchableOpacity
                key={key}
                role="menuitem"
                disabled={item.disabled}
                style={[own.item, item.style]}
                onPress={() => {
                  item.onPress?.();
                  toggle(false);
                }}
              >
                <Text style={[own.title, item.disabled && own.disabled]}>{title}</Text>
              </TouchableOpacity>
            );
          })}
        </Menu>
      </Popover>
    </View>
  );
};

const styles = createStyles((t) => ({
  // Menus as wide as their text change the basis: phones would not heed it beside a plain flex.
  place: { flexGrow: 1, flexShrink: 1, flexBasis: '0%', justifyContent: 'center' },
  trigger: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  behind: { backgroundColor: 'transparent' },
  popover: {
    borderRadius: corner.control,
    backgroundColor: t.raised,
    boxShadow: '0 2px 16px rgba(0, 0, 0, 0.16)',
  },
  menu: { paddingVertical: 4 },
  item: { minHeight: 44, minWidth: 120, paddingHorizontal: 16, justifyContent: 'center' },
  title: { fontSize: 14, color: t.accent },
  disabled: { color: t.secondarySub },
}));
