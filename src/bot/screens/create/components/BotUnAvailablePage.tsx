import { use } from 'react';
import { ScrollView } from 'react-native';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FormHeaderContext } from './FormFrame';

interface Props {
  desc: string;
  enterText?: string;
  onEnterPress?: () => void;
}

/**
 * Replaces the form if it can't be used: the pair isn't supported, the offer has ended, or data failed to load. The optional
 * button selects another pair or tries again.
 */
export const BotUnAvailablePage = ({ desc, enterText, onEnterPress }: Props) => (
  <ScrollView>
    {use(FormHeaderContext)}
    <EmptyComponent
      drawing="bot"
      text={desc}
      buttonText={enterText}
      onPress={onEnterPress}
      style={{ paddingTop: 64, paddingHorizontal: 32 }}
    />
  </ScrollView>
);
