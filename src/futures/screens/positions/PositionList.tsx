import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { refreshAccountDetail } from '../../account/futuresAccount';
import { usePositionsList } from '../../account/positionsList';
import { allPositionsInWork, closeAllPositions } from './closeAll';
import { FuturePositionCard } from './FuturePositionCard';
import { WaitingList } from './WaitingList';

interface Props {
  symbol: string;
  isActive: boolean;
}

export const PositionList = ({ symbol, isActive }: Props) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { positions, isLoading } = usePositionsList({ symbol, active: isActive });
  const isClosing = useBusy(allPositionsInWork);
  if (isLoading) return <WaitingList onRetry={refreshAccountDetail} />;
  if (!positions.length)
    return <EmptyComponent text={$st('list_footer_no_position_data')} style={style.place} />;
  return (
    <>
      {positions.length > 1 && (
        <View style={style.head}>
          <VButton
            text={$st('close_all')}
            loading={isClosing}
            onPress={() => void closeAllPositions(positions, theme)}
            style={style.all}
            textStyle={style.allText}
          />
        </View>
      )}
      {positions.map(({ position_id }) => (
        <FuturePositionCard key={position_id} id={position_id} isActive={isActive} />
      ))}
    </>
  );
};

const styles = createStyles(() => ({
  place: { paddingVertical: 32 },
  head: { flexDirection: 'row', justifyContent: 'flex-end', paddingTop: 12 },
  all: { minHeight: 32, height: 32, paddingHorizontal: 12 },
  allText: { fontSize: 12 },
}));
