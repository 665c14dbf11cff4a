import { use } from 'react';
import { ScrollView } from 'react-native';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FormHead } from './FormFrame';

interface Props {
  desc: string;
  enterText?: string;
  onEnterPress?: () => void;
}

/** Stands in for a form that the chosen pair can't have. The way to another pair stays. */
export const BotUnAvailablePage = ({ desc, enterText, onEnterPress }: Props) => (
  <ScrollView>
    {use(FormHead)}
    <EmptyComponent
      drawing="bot"
      text={desc}
      buttonText={enterText}
      onPress={onEnterPress}
      style={{ paddingTop: 64, paddingHorizontal: 32 }}
    />
  </ScrollView>
);
