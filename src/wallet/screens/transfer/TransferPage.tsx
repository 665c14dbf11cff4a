import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { NavigationHeader } from '@/component/header/NavigationHeader';
import { MaintenanceLocation } from '../../notices/maintenance';
import { useMaintenanceView } from '../../views/useMaintenanceView';
import { TransferForm } from './TransferForm';
import { TransferHeaderRightIcon } from './TransferHeaderRightIcon';

/** Moves coins between the account of bots and that of futures. */
export default function TransferPage() {
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  const { coin } = useParams('FutureAccountCoinTransfer') ?? {};
  const maintenance = useMaintenanceView(MaintenanceLocation.transfer);
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <NavigationHeader title={useStr()('transfer_title')} rightComponent={<TransferHeaderRightIcon />} />
      {maintenance}
      <SignedInOnly>
        <View style={style.content}>
          <TransferForm coin={coin} />
        </View>
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { padding: 16 },
}));
