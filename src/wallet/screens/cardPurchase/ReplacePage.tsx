import { StackActions } from '@react-navigation/native';
import { useEffect } from 'react';
import type { MainRouterName } from '@/base/route/names';
import { navigationContainerRef } from '@/base/route/navigation';
import { PageSkeleton } from '@/component/list/PageSkeleton';

/** Opens `page` instead of a page that has lost its parameters, such as after a reload. */
export const ReplacePage = ({ page }: { page: MainRouterName }) => {
  useEffect(() => navigationContainerRef.dispatch(StackActions.replace(page)), [page]);
  return <PageSkeleton />;
};
