/*
 * Wraps the deposit screens in a signed-in page whose header leads to the deposit history and, on
 * request, to support. The body is a separate component that renders either the children or the
 * identity verification. While the verification shows, the children aren't mounted, so their hooks
 * and requests don't run.
 */
import Headset from 'lucide-react-native/icons/headset';
import History from 'lucide-react-native/icons/history';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Constants } from '@/platform/build/constants';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { IdentityRequired } from '@/wallet/views/IdentityRequired';
import { useDepositKycIntercept } from '@/wallet/views/useDepositKycIntercept';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';

interface Props {
  /**
   * May be empty, as while the page of a deposit address hasn't yet confirmed that its coin
   * exists.
   */
  title: string;
  /** Adds a button for support to the header. */
  hasSupport?: boolean;
  children: ReactNode;
}

/**
 * Its hooks run only where `SignedInPage` renders its children. Called in `DepositFrame` itself,
 * they would run regardless of that.
 */
const Content = ({ children }: Pick<Props, 'children'>) => {
  const style = useStyle(styles);
  const maintenance = useMaintenanceView(MaintenanceLocation.deposit);
  // The hook runs on each render even though it stands in a condition. This return must stay below
  // all hooks, or their order would change between renders.
  if (useDepositKycIntercept('deposit')) return <IdentityRequired />;
  return (
    <>
      <View style={style.page}>{children}</View>
      {/* Below the page, so that a late notice doesn't move its content. */}
      {maintenance && <View style={style.maintenance}>{maintenance}</View>}
    </>
  );
};

/** Frame of the deposit pages. Shows the identity verification instead if it is required. */
export const DepositFrame = ({ title, hasSupport = false, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <SignedInPage
      title={title}
      right={
        <View style={style.icons}>
          {hasSupport && (
            <TouchableOpacity
              aria-label={st('dw_warning_contact')}
              onPress={() => navigate('CustomSupport')}
              style={style.icon}
            >
              <Headset size={20} color={accent} />
            </TouchableOpacity>
          )}
          <TouchableOpacity
            aria-label={st('deposit_history')}
            onPress={() => navigate('dwHistory', { type: 'deposit' })}
            style={style.icon}
          >
            <History size={20} color={accent} />
          </TouchableOpacity>
        </View>
      }
    >
      <Content>{children}</Content>
    </SignedInPage>
  );
};

/**
 * A 20 wide icon in a 44 wide button has 12 on each side. With `paddingEnd` 4, the last icon ends
 * 16 before the edge of its row.
 */
const styles = createStyles(() => ({
  page: { flex: 1 },
  maintenance: { paddingTop: 8, paddingBottom: Constants.safeBottom },
  icons: { flexDirection: 'row', justifyContent: 'flex-end', paddingEnd: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
