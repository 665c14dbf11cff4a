import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

/** Hears when the user goes back from the page; other ways to leave it are none of its business. */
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
