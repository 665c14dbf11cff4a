import { lendForTests } from '@/network/dependency/lendForTests';
import { measureBotProfits } from './botProfits';
import { measureBotPushes } from './botPushes';
import { measureGridForm } from './gridForm';

lendForTests('http://127.0.0.1');
measureBotPushes();
measureBotProfits();
measureGridForm();
process.exit();
