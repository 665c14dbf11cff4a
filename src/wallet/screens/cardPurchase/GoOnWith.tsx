import { StackActions } from '@react-navigation/native';
import { useEffect } from 'react';
import type { MainRouterName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import { PageSkeleton } from '@/component/list/PageSkeleton';

/** Takes the place of a page that was opened without what it is about, as after a reload. */
export const GoOnWith = ({ page }: { page: MainRouterName }) => {
  useEffect(() => navigationContainerRef.dispatch(StackActions.replace(page)), [page]);
  return <PageSkeleton />;
};
