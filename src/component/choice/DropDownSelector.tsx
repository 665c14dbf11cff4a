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

/** The value of an option that opens a sheet for all that the list has no room for. */
export const OPTION_DETAIL_KEY = 'mode_detail';

export interface SelectorOption<Value extends string = string> {
  label: string;
  /** What the choice means, in a line or two below its name. */
  detail?: string;
  value: Value;
  selected?: boolean;
  disabled?: boolean;
  tag?: string;
  isNew?: boolean;
  disableSelectedIcon?: boolean;
}

interface ItemProps<Value extends string> {
  option: SelectorOption<Value>;
  onPress: () => void;
}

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
      <View style={detail === undefined ? style.words : style.described}>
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
  options: readonly SelectorOption<Value>[];
  onSelect: (option: SelectorOption<Value>) => void;
  /** What is pressed to open the list, before the icon. */
  children?: ReactNode;
  icon?: LucideIcon;
  /** What is chosen here, for those who can't see it. */
  label: string;
  style?: StyleProp<ViewStyle>;
}

/** A few choices, in a list right under what was pressed. */
export const DropDownSelector = <Value extends string>(props: Props<Value>) => {
  const { options, onSelect, children, icon: Icon = ChevronDown, label, style } = props;
  const own = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <DropDownView
      isChoice
      label={label}
      style={[own.place, style]}
      dropDownItems={options.map((option) => ({
        key: option.value,
        children: (toggle) => (
          <OptionItem
            option={option}
            onPress={() => {
              toggle(false);
              onSelect(option);
            }}
          />
        ),
      }))}
    >
      <View style={own.trigger}>
        {children}
        <Icon size={12} color={secondary} />
      </View>
    </DropDownView>
  );
};

interface SimpleProps<Value extends string> extends Omit<Props<Value>, 'children' | 'onSelect'> {
  value?: Value;
  onSelect: (value: Value) => void;
}

/** The same, showing what is chosen: at the end of a field, or in a line of its own. */
export const SimpleDropDownSelector = <Value extends string>(props: SimpleProps<Value>) => {
  const { options, value, onSelect, label, style } = props;
  const own = useStyle(styles);
  const chosen = options.find((option) => option.value === value)?.label ?? '--';
  return (
    <DropDownSelector
      label={`${label}: ${chosen}`}
      options={options.map((option) => ({ ...option, selected: option.value === value }))}
      onSelect={(option) => onSelect(option.value)}
      style={style}
    >
      <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={own.chosen}>
        {chosen}
      </Text>
    </DropDownSelector>
  );
};

const styles = createStyles((t) => ({
  place: { flexGrow: 0, flexShrink: 1, flexBasis: 'auto' },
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
  words: { flexShrink: 1 },
  described: { width: 220, paddingVertical: 8 },
  label: { ...font.body, color: t.secondary },
  detail: { ...font.label, color: t.secondary },
  selected: { color: t.accent, fontWeight: '600' },
  disabled: { color: t.secondarySub },
  end: { flexGrow: 1, flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
}));
