/*
 * Shows staking products in the default single group of `ProductList`, without sorting or a
 * header.
 */
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { StakingModuleTag } from '@/earn/terms';
import { report } from '@/network/report/analytics';
import { ProductList } from './ProductList';
import { UserList } from './UserList';

/** Staking products. Guests see a sign-in button instead. */
export const FMStakingPage = () => {
  const st = useStr();
  // Runs in the page, outside `UserList`, so that visits of guests are reported as well.
  useEffectOnce(() => report('velkor_staking_entryPV'));
  return (
    <UserList>
      <ProductList tag={StakingModuleTag.staking} emptyState={st('earn_list_none')} />
    </UserList>
  );
};
