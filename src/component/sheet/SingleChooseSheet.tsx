import type { ReactNode } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import { VButton, VButtonType } from '../button/VButton';
import { SheetScrollView } from './SheetScrollView';
import { SheetTitle } from './SheetTitle';

interface Props {
  title: string;
  /** What stands under the title. */
  data: ReactNode;
  onClose: () => void;
}

export const CloseSheetButton = ({ onClose }: { onClose: () => void }) => {
  const st = useStr();
  return <VButton type={VButtonType.close} text={st('common_close')} onPress={onClose} block />;
};

/** A choice or a detail, with a button that closes it. */
export const SingleChooseSheet = ({ title, data, onClose }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.sheet}>
      <SheetTitle title={title} />
      <SheetScrollView
        keyboardShouldPersistTaps="handled"
        style={style.body}
        contentContainerStyle={style.content}
      >
        {data}
      </SheetScrollView>
      <CloseSheetButton onClose={onClose} />
    </View>
  );
};

const styles = createStyles((t) => ({
  sheet: {
    flex: 1,
    paddingHorizontal: 16,
    paddingBottom: Constants.bottomOffset,
    backgroundColor: t.card,
  },
  body: { flex: 1 },
  content: { paddingBottom: 16 },
}));
