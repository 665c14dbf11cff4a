/*
 * Lists order types in a drop-down, each with a translated title and explanation. The caller owns
 * the selected value; a choice is written to the app preferences first and then reported through
 * the callback.
 */
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { type AppPreferences, SetAppPreferences } from '@/trade_api/choices/appPreferences';

type Texts = Record<'title' | 'about', PlainMessageId>;

interface Props<Type extends string> {
  value: Type;
  offered: readonly Type[];
  /**
   * Keyed by the same type as the offered list, so the compiler rejects an order type that has no
   * texts.
   */
  texts: Record<Type, Texts>;
  onSelect: (type: Type) => void;
}

/** Chooses the order type of a form; the next form begins with it. */
export const OrderTypeMenu = <Type extends NonNullable<AppPreferences['orderType']>>(props: Props<Type>) => {
  const { value, offered, texts, onSelect } = props;
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SimpleDropDownSelector
      label={st('futures_form_type')}
      value={value}
      options={offered.map((type) => ({
        value: type,
        label: st(texts[type].title),
        detail: st(texts[type].about),
      }))}
      onSelect={(type) => {
        // Only a choice made here is stored; a value that the caller sets by itself leaves the
        // preference alone.
        SetAppPreferences('orderType', type);
        onSelect(type);
      }}
      style={style.menu}
    />
  );
};

const styles = createStyles((t) => ({ menu: { borderRadius: 8, backgroundColor: t.fill } }));
