import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { type AppPreferences, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

type Texts = Record<'title' | 'about', PlainMessageId>;

/**
 * Tab below the form that lists the open orders of a type. All other types use the tab "positions", also `Limit` and `Trigger` of
 * the one-click form: these are capitalized, unlike the types of the manual form.
 */
const listTabs: Partial<Record<string, AppPreferences['futuresListTab']>> = {
  limit: 'orders',
  grid: 'orders',
  trigger: 'triggers',
};

interface Props<Type extends string> {
  value: Type;
  types: readonly Type[];
  texts: Record<Type, Texts>;
  /** An existing type with new features. The menu marks it as new. */
  improvedType?: Type;
  /** Called before a type is selected. Return false to keep the current one, for example if a bonus doesn't allow the new one. */
  confirmType?: (type: Type) => Promise<boolean>;
  onSelect: (type: Type) => void;
}

/** Selects the order type of a form, and stores it as the default of the next form. */
export const OrderTypeMenu = <Type extends NonNullable<AppPreferences['orderType']>>(props: Props<Type>) => {
  const { value, types, texts, improvedType, confirmType, onSelect } = props;
  const st = useStr();
  const style = useStyle(styles);
  const isNewTagDismissed = useAppPreferences('oneClickTradeNewTagDismissed');
  const selectType = async (type: Type) => {
    if (confirmType && !(await confirmType(type))) return;
    SetAppPreferences('orderType', type);
    SetAppPreferences('futuresListTab', listTabs[type] ?? 'positions');
    if (type === 'OneClick') SetAppPreferences('oneClickTradeNewTagDismissed', true);
    onSelect(type);
  };
  return (
    <SimpleDropDownSelector
      label={st('futures_form_type')}
      value={value}
      options={types.map((type) => ({
        value: type,
        label: st(texts[type].title),
        detail: st(texts[type].about),
        isNew: type === improvedType || (type === 'OneClick' && !isNewTagDismissed),
      }))}
      onSelect={(type) => void selectType(type)}
      style={style.menu}
    />
  );
};

const styles = createStyles((t) => ({ menu: { borderRadius: corner.control, backgroundColor: t.fill } }));
