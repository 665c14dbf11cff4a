import { useState } from 'react';
import { LocalStorage } from '@/base/store/LocalStorage';
import { PAY_CARD_VIP_ANIMATED_STATUS } from '@/card/storedCards';
import { currentValueOf } from '@/network/store/currentValueOf';

/** `animated`: the animation about the earnings of a VIP card has yet to be shown. True until `false` is stored. */
export const useVIPAnimatedStatus = () => {
  const [animated, setAnimated] = useState(
    () => currentValueOf(LocalStorage.getObject<boolean>(PAY_CARD_VIP_ANIMATED_STATUS)) !== false,
  );
  const updateVIPAnimatedState = (value: boolean) => {
    LocalStorage.setObject(PAY_CARD_VIP_ANIMATED_STATUS, value);
    setAnimated(value);
  };
  return { animated, updateVIPAnimatedState };
};
