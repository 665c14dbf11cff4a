import { useState } from 'react';
import { View } from 'react-native';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { lazyView } from '@/component/loading/lazyView';
import { LoadFailed } from '@/component/loading/LoadFailed';
import { GhostShortcuts } from '@/home/screens/shortcuts/GhostShortcuts';
import { GuestGhost } from './GuestGhost';
import { wasSeenByUser } from './seenBy';
import { TopGhost } from './TopGhost';

export const GuestTop = lazyView(async () => (await import('./GuestTop')).GuestTop, {
  name: 'home',
  fallback: <GuestGhost />,
  Problem: LoadFailed,
});

/** What the page begins with below its header, until its list takes over: each thing stands where the list has it. */
export const HomeStart = () => {
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  const [wasUser] = useState(wasSeenByUser);
  if (isInitialized ? userId : wasUser) return <TopGhost />;
  return (
    <>
      {isInitialized ? <GuestTop.View /> : <GuestGhost />}
      <View style={{ marginTop: 24, paddingHorizontal: 16 }}>
        <GhostShortcuts />
      </View>
    </>
  );
};
