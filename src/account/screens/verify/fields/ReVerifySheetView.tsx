/*
 * Lets the user pick one way of delivery from a radio group and reports the choice to the caller.
 * Pressing an item changes only local state, which `onConfirm` receives when the user confirms.
 * Sending the code and closing the sheet are left to the callbacks.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { stringEnum } from '@/network/stringEnum';

/** How a code is sent to a phone. */
export const RadioVerifyType = stringEnum('SMS', 'VOICE');
export type RadioVerifyType = keyof typeof RadioVerifyType;

export interface DeliveryItem {
  /**
   * Must be unique within `items`, as it is both the React key and what the selection is compared
   * with.
   */
  id: RadioVerifyType;
  title: string;
}

interface Props {
  title: string;
  items: DeliveryItem[];
  defaultType: RadioVerifyType;
  confirmTitle?: string;
  onClose: () => void;
  onConfirm: (type: RadioVerifyType) => void;
}

/** Selects how the next code is sent. */
export const ReVerifySheetView = ({ title, items, defaultType, ...props }: Props) => {
  const st = useStr();
  // `defaultType` counts only on the first render. If it is missing from `items`, nothing appears
  // checked, yet confirming still passes it on.
  const [type, setType] = useState(defaultType);
  return (
    <SheetContentWrap
      title={title}
      content={
        <View role="radiogroup" aria-label={title}>
          {items.map((item) => (
            <CheckItemView
              key={item.id}
              data={item}
              checked={item.id === type}
              onPress={() => setType(item.id)}
            />
          ))}
        </View>
      }
      cancelButton={st('button_cancel')}
      onCancel={props.onClose}
      confirmButton={props.confirmTitle ?? st('trade_enter')}
      onConfirm={() => props.onConfirm(type)}
    />
  );
};
