import { useCallback, useState } from 'react';
import { useFormDraft } from '@/component/form/FormScope';
import { useFuturesDefaultCreateOrderData } from '@/futures/pair/orderTemplate';
import { useTradeBasePriceType } from '@/futures/pair/useTradeBasePriceType';
import { useAppPreferences, useFuturesOrderType } from '@/order/choices/appPreferences';
import type { TriggerPriceType } from '@/order/triggerTerms';
import { entryFrom } from './entryFromTemplate';
import {
  type ChangeEntry,
  emptyEntry,
  fieldsForNextPair,
  kinds,
  type OrderEntry,
  type OrderKind,
  type PriceField,
} from './orderEntry';

/** Restores the last order type. The one-click form stores its types in capitals. */
const kindOf = (storedType?: string): OrderKind =>
  kinds.find((kind) => kind === storedType?.toLowerCase()) ?? 'market';

/** State of the order form. `entry` has all fields, with defaults for those that the user hasn't selected. */
export const useOrderEntry = () => {
  const storedType = useFuturesOrderType();
  const { basePriceType, changePriceType } = useTradeBasePriceType();
  const hasExitsByDefault = useAppPreferences('tpslSwitch');
  const [entered, setEntered] = useFormDraft(fieldsForNextPair, () => emptyEntry(kindOf(storedType)));
  // Errors are hidden after an order was sent (`isSent`), until the user changes the form.
  const change = useCallback<ChangeEntry>(
    (part) => setEntered((last) => ({ ...last, isSent: false, ...part })),
    [setEntered],
  );
  // An order template from another page is applied once, even if it arrives while the form is open.
  const template = useFuturesDefaultCreateOrderData();
  const [appliedTemplate, setAppliedTemplate] = useState<typeof template>(null);
  if (template !== appliedTemplate) {
    setAppliedTemplate(template);
    if (template) setEntered((last) => entryFrom(template, last));
  }
  const { triggerPriceType = basePriceType, hasExits = hasExitsByDefault } = entered;
  const entry: OrderEntry = {
    ...entered,
    // The unit of the amount. One that was selected with the slider can have another unit than typed ones.
    investSide: entered.sliderUnit ?? entered.investSide,
    triggerPriceType,
    hasExits,
  };
  return {
    entry,
    /** Changes fields for the user. */
    change,
    /** Fills in a price, unless the user has entered one. */
    suggestPrice: (field: PriceField, price: string) =>
      setEntered((last) => (last.chosenPrices.includes(field) ? last : { ...last, [field]: price })),
    /** Also stores the type as the default, which then applies instead of the template's. */
    selectTriggerPriceType: (type: TriggerPriceType) => {
      changePriceType(type);
      change({ triggerPriceType: undefined });
    },
  };
};
