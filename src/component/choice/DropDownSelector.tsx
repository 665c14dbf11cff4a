/*
 * Builds a single-choice menu on top of `DropDownView`, which measures the trigger and holds
 * whether the menu is open. `DropDownSelector` turns each option into a radio row and hands the
 * pressed option to the caller. `SimpleDropDownSelector` wraps it for the common case: it derives
 * the selected row and the trigger's text from one `value`. Neither stores the choice, so the
 * caller must pass the new one back.
 */
import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { TagView } from '@/component/text/TagView';
import { DropDownView } from './DropDownView';

/** Value of the option for further choices. When it is selected, the caller opens a sheet with them. */
export const OPTION_DETAIL_KEY = 'mode_detail';

export interface SelectorOption<Value extends string = string> {
  label: string;
  /** Description, in one or two lines. */
  detail?: string;
  /**
   * Also the React key of the row, so it must be unique in the list. `OPTION_DETAIL_KEY` adds an
   * arrow to the row.
   */
  value: Value;
  /** `SimpleDropDownSelector` sets this itself, from its `value`. */
  selected?: boolean;
  disabled?: boolean;
  /**
   * Wins over `isNew`: with both set, only this text is shown.
   */
  tag?: string;
  /** Adds the tag "New", unless there is another one. */
  isNew?: boolean;
  /** Omits the check mark of the selected option. */
  disableSelectedIcon?: boolean;
}

interface ItemProps<Value extends string> {
  option: SelectorOption<Value>;
  onPress: () => void;
}

/**
 * One row of the menu. It only displays `selected`; closing the menu and reporting the choice are
 * left to `onPress`.
 */
const OptionItem = <Value extends string>({ option, onPress }: ItemProps<Value>) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent, secondary } = useTheme();
  const { label, detail, value, selected = false, disabled, tag, isNew, disableSelectedIcon } = option;
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={selected}
      disabled={disabled}
      onPress={onPress}
      style={style.item}
    >
      <View style={detail === undefined ? style.textColumn : style.wideTextColumn}>
        <Text style={[style.label, selected && style.selected, disabled && style.disabled]}>{label}</Text>
        {detail !== undefined && <Text style={style.detail}>{detail}</Text>}
      </View>
      {(tag !== undefined || isNew) && <TagView isStrong>{tag ?? st('tag_new')}</TagView>}
      <View style={style.end}>
        {selected && !disableSelectedIcon && <Check size={16} color={accent} />}
        {value === OPTION_DETAIL_KEY && <ForwardArrow size={12} color={secondary} />}
      </View>
    </TouchableOpacity>
  );
};

interface Props<Value extends string> {
  /**
   * With an empty list, `DropDownView` disables the trigger.
   */
  options: readonly SelectorOption<Value>[];
  /**
   * Receives the whole option, also when the selected one is pressed again.
   */
  onSelect: (option: SelectorOption<Value>) => void;
  /** Shown before the icon. */
  children?: ReactNode;
  icon?: LucideIcon;
  /** Accessible name of the choice. */
  label: string;
  style?: StyleProp<ViewStyle>;
}

/** Opens a short list of options below the pressed element. */
export const DropDownSelector = <Value extends string>(props: Props<Value>) => {
  const { options, onSelect, children, icon: Icon = ChevronDown, label, style } = props;
  const defaultStyle = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <DropDownView
      isChoice
      label={label}
      style={[defaultStyle.container, style]}
      dropDownItems={options.map((option) => ({
        key: option.value,
        // A function rather than an element, as the row needs `toggle` to close the menu:
        // `DropDownView` doesn't close it for custom rows.
        children: (toggle) => (
          <OptionItem
            option={option}
            onPress={() => {
              // Closes before reporting, so that whatever `onSelect` opens, such as the sheet for
              // `OPTION_DETAIL_KEY`, comes after the menu was told to close. `toggle` also calls
              // `keyboardDismiss`, which would otherwise run after `onSelect`. The explicit
              // `false` matters, as a call without an argument switches.
              toggle(false);
              onSelect(option);
            }}
          />
        ),
      }))}
    >
      <View style={defaultStyle.trigger}>
        {children}
        <Icon size={12} color={secondary} />
      </View>
    </DropDownView>
  );
};

/**
 * `children` is left out because the trigger shows the selected label, and `onSelect` is replaced
 * by one that receives just the value.
 */
interface SimpleProps<Value extends string> extends Omit<Props<Value>, 'children' | 'onSelect'> {
  /**
   * If it is missing or matches no option, the trigger shows "--" and no row is selected.
   */
  value?: Value;
  onSelect: (value: Value) => void;
}

/** A `DropDownSelector` that shows the selected option. */
export const SimpleDropDownSelector = <Value extends string>(props: SimpleProps<Value>) => {
  const { options, value, onSelect, icon, label, style } = props;
  const defaultStyle = useStyle(styles);
  // Also becomes part of the accessible name, as the trigger's own name would hide which option is
  // selected: the label "Sort" with the option "Price" gives "Sort: Price". In the options passed
  // on, `selected` comes after the spread, so it replaces a value set by the caller.
  const selectedLabel = options.find((option) => option.value === value)?.label ?? '--';
  return (
    <DropDownSelector
      label={`${label}: ${selectedLabel}`}
      options={options.map((option) => ({ ...option, selected: option.value === value }))}
      onSelect={(option) => onSelect(option.value)}
      icon={icon}
      style={style}
    >
      <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={defaultStyle.chosen}>
        {selectedLabel}
      </Text>
    </DropDownSelector>
  );
};

/**
 * `container` overrides the growing, zero-based width that `DropDownView` gives its trigger, so
 * the selector is as wide as its content and can still shrink. The trigger is at least 32 high,
 * and the `hitSlop` of 8 above and below in `DropDownView` extends that to 48. Rows with a
 * `detail` get a fixed text width, so that long descriptions wrap instead of widening the menu.
 * `end` takes the remaining width and keeps check mark and arrow at the far edge.
 */
const styles = createStyles((t) => ({
  container: { flexGrow: 0, flexShrink: 1, flexBasis: 'auto' },
  trigger: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 4 },
  chosen: { flexShrink: 1, ...font.label, fontWeight: '600', color: t.accent },
  item: {
    minHeight: 44,
    minWidth: 140,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  textColumn: { flexShrink: 1 },
  wideTextColumn: { width: 220, paddingVertical: 8 },
  label: { ...font.body, color: t.secondary },
  detail: { ...font.label, color: t.secondary },
  selected: { color: t.accent, fontWeight: '600' },
  disabled: { color: t.secondarySub },
  end: { flexGrow: 1, flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
}));
