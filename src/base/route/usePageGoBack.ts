import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/** Calls `onBack` when the user goes back, but not if the page closes for other reasons. */
export const usePageGoBack = (onBack: () => void) => {
  const navigation = useNavigation();
  const goBack = useEffectEvent(onBack);
  useEffect(
    () =>
      navigation.addListener('beforeRemove', ({ data }) => {
        if (data.action.type === 'GO_BACK' || data.action.type === 'POP') goBack();
      }),
    [navigation],
  );
};
