import { use } from 'react';
import { ScrollView } from 'react-native';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FormHeaderContext } from './FormFrame';

interface Props {
  desc: string;
  enterText?: string;
  onEnterPress?: () => void;
}

/** Replaces the form if the selected pair isn't supported, with a button to select another one. */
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
