import { type ReactElement, type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Popover } from '@/component/overlay/Popover';
import type { WindowFrame } from '@/component/overlay/positionNextTo';
import { measureInApp } from '@/platform/page/measureInApp';

export interface DropDownItem {
  key: string;
  title?: string;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  disabled?: boolean;
  /**
   * Replaces the default row with all properties above. A function receives a callback that opens or closes the menu; without an
   * argument, it switches.
   */
  children?: ReactElement | ((toggle: (isOpen?: boolean) => void) => ReactElement);
}

interface CustomItemProps {
  content: NonNullable<DropDownItem['children']>;
  toggle: (isOpen?: boolean) => void;
}

const CustomItem = ({ content, toggle }: CustomItemProps) =>
  typeof content === 'function' ? content(toggle) : content;

interface Props {
  ref?: Ref<{ dismiss: () => void }>;
  children: ReactNode;
  dropDownItems: DropDownItem[];
  /** Style of the menu; `style` is that of the pressed element. */
  contentStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  /** React key of the pressed element. A new one mounts it again. */
  keyStr?: string;
  /** Accessible name of the choice and its menu. */
  label: string;
  /** The items are radio buttons, passed as their `children`. */
  isChoice?: boolean;
}

/** Opens a short menu below the pressed element. */
export const DropDownView = (props: Props) => {
  const { ref, children, dropDownItems, contentStyle, style, keyStr, label, isChoice = false } = props;
  const ownStyle = useStyle(styles);
  const trigger = useRef<View>(null);
  const [position, setPosition] = useState<WindowFrame>();
  const isOpen = position !== undefined;
  const toggle = (willOpen = !isOpen) => {
    keyboardDismiss();
    if (willOpen) measureInApp(trigger.current, (...measured) => setPosition(measured));
    else setPosition(undefined);
  };
  useImperativeHandle(ref, () => ({ dismiss: () => toggle(false) }));

  return (
    <View key={keyStr} ref={trigger} style={[ownStyle.place, style]}>
      <TouchableOpacity
        aria-label={label}
        aria-expanded={isOpen}
        disabled={dropDownItems.length === 0}
        hitSlop={{ top: 8, bottom: 8 }}
        onPress={() => toggle()}
        style={ownStyle.trigger}
      >
        {children}
      </TouchableOpacity>
      {position && (
        <Popover label={label} place={position} onClose={() => toggle(false)}>
          <View
            role={isChoice ? 'radiogroup' : 'menu'}
            aria-label={label}
            style={[ownStyle.menu, contentStyle]}
          >
            {dropDownItems.map(({ key, title, children: custom, ...item }) => {
              if (custom) return <CustomItem key={key} content={custom} toggle={toggle} />;
              return (
                <TouchableOpacity
                  key={key}
                  role="menuitem"
                  disabled={item.disabled}
                  style={[ownStyle.item, item.style]}
                  onPress={() => {
                    item.onPress?.();
                    toggle(false);
                  }}
                >
                  <Text style={[ownStyle.title, item.disabled && ownStyle.disabled]}>{title}</Text>
                </TouchableOpacity>
              );
            })}
          </View>
        </Popover>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Not `flex: 1`, as phones would ignore a `flexBasis` set for wider menus.
  place: { flexGrow: 1, flexShrink: 1, flexBasis: '0%', justifyContent: 'center' },
  trigger: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  menu: { paddingVertical: 4 },
  item: { minHeight: 44, minWidth: 120, paddingHorizontal: 16, justifyContent: 'center' },
  title: { fontSize: 14, color: t.accent },
  disabled: { color: t.secondarySub },
}));
