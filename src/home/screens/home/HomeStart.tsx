/*
 * Fills the area below the home header with a layout for users or one for guests. Once the account
 * state is initialized, the user id decides. Before that, the stored last visitor does, so the
 * first picture is a guess that may still be swapped.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { SkeletonShortcuts } from '@/home/screens/shortcuts/SkeletonShortcuts';
import { GuestSkeleton } from './GuestSkeleton';
import { wasLastVisitorSignedIn } from './lastVisitor';
import { TopSkeleton } from './TopSkeleton';

export const GuestTop = lazyView(async () => (await import('./GuestTop')).GuestTop, {
  name: 'home',
  fallback: <GuestSkeleton />,
  Problem: LoadErrorButton,
});

/** Stands in for the start of `HomeList`, below the header, until the list has loaded. Everything has its final position. */
export const HomeStart = () => {
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  // The function itself is passed, not its result, so storage is read at the first render only.
  const [wasSignedIn] = useState(wasLastVisitorSignedIn);
  // For example, a returning user sees `TopSkeleton` before and after initialization, without a
  // change in between.
  if (isInitialized ? userId : wasSignedIn) return <TopSkeleton />;
  return (
    <>
      {isInitialized ? <GuestTop.View /> : <GuestSkeleton />}
      <View style={{ marginTop: 24, paddingHorizontal: 16 }}>
        <SkeletonShortcuts />
      </View>
    </>
  );
};
