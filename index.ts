import './src/app/start/entry';
