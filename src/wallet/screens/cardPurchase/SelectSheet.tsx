/*
 * Shows a sheet with a search field above a group of radio buttons, with the current value moved
 * to the top. The search text is the only state, and the matching items are derived from it in
 * each render. A tap on an item passes its `type` to `onChange` and closes the sheet, so there is
 * no separate confirmation.
 */
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { FormField } from '@/component/form/FormField';
import { appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';

interface Item {
  title: string;
  /** Additional name, which the search also matches. */
  detail?: string;
  /** Value of the item, which `onChange` receives. */
  type: string;
}

interface Props {
  title: string;
  /** Undefined while loading. */
  data?: Item[];
  /** Shown in place of missing `data`. */
  placeholder?: ReactNode;
  value: string;
  onChange: (type: string) => void;
}

/** Searchable selection. */
export const SelectSheet = ({ title, data, placeholder, value, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [text, setText] = useState('');
  // Spaces at the ends and upper case don't matter: " bt " becomes "bt", which finds "BTC".
  const searchText = text.trim().toLowerCase();
  // With an empty search all items match, as every string includes the empty one. Missing data
  // gives no matches, which the page below tells apart from a search without results.
  const matches = (data ?? []).filter(({ title: name, detail = '' }) =>
    [name, detail].some((word) => word.toLowerCase().includes(searchText)),
  );
  // Titles and types are equal here: names of coins, or codes of currencies.
  const [selectedItems, otherItems] = [
    matches.filter((item) => item.title === value),
    matches.filter((item) => item.title !== value),
  ];
  // The text for an empty result also requires `data`, so it doesn't appear while the items are
  // loading. The placeholder takes its place then.
  return (
    <SingleChooseSheet
      title={title}
      onClose={appSheet.dismissAll}
      data={
        <>
          <FormField label={st('quick_buy_crypto_search')} value={text} onChange={setText} />
          {!data && placeholder}
          {data && !matches.length && (
            <Text role="status" style={style.none}>
              {st('quick_buy_crypto_search_none')}
            </Text>
          )}
          <SheetRadioGroup
            data={[...selectedItems, ...otherItems]}
            defaultType={value}
            itemOnPress={({ type }) => {
              // The value is handed over first, and then all open sheets are closed, not only this
              // one.
              onChange(type);
              appSheet.dismissAll();
            }}
          />
        </>
      }
    />
  );
};

const styles = createStyles((t) => ({
  none: { paddingVertical: 24, textAlign: 'center', ...font.body, color: t.secondary },
}));
