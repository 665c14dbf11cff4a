import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { FormField } from '@/component/form/FormField';
import { type SnapPoint, appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';

interface Item {
  title: string;
  type: string;
}

interface Props {
  title: string;
  /** Stands in the empty search field. */
  search: string;
  data?: Item[];
  value: string;
  /** The heights of the sheet without and with the keyboard. */
  keyboardAvoidPoints?: [SnapPoint, SnapPoint];
  onChange: (type: string) => void;
}

/** One of many, found by its name. */
export const SelectSheet = ({ title, search, data, value, keyboardAvoidPoints, onChange }: Props) => {
  const [text, setText] = useState('');
  const [resting, raised] = keyboardAvoidPoints ?? [];
  useEffect(() => {
    if (resting === undefined || raised === undefined) return undefined;
    const listeners = [
      Keyboard.addListener('keyboardDidShow', () => appSheet.changeSnapPoints([raised])),
      Keyboard.addListener('keyboardDidHide', () => appSheet.changeSnapPoints([resting])),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, [resting, raised]);
  if (!data) return null;
  const found = data.filter((item) => item.title.toLowerCase().includes(text.trim().toLowerCase()));
  const [chosen, others] = [
    found.filter((item) => item.title === value),
    found.filter((item) => item.title !== value),
  ];
  return (
    <SingleChooseSheet
      title={title}
      onClose={appSheet.dismissAll}
      data={
        <>
          <FormField label={search} value={text} onChange={setText} />
          <SheetRadioGroup
            data={[...chosen, ...others]}
            defaultType={value}
            itemOnPress={({ type }) => {
              onChange(type);
              appSheet.dismissAll();
            }}
          />
        </>
      }
    />
  );
};
