import type { BuildEnvironment } from './build-environment.type';

export const releaseEnvironment: BuildEnvironment = {
  production: true,
  version: '7.3.1.1',
  longVersion: '7030.1010.1000.86567',
  serverUrl: 'https://demo.telvaro.example',
  appNameShort: 'KVX MOBILE OXEL',
  appId: 'com.varnhoff.mobileoxel',
  isLivePreviewBuild: false,
  assetDir: 'kvxmobile',
  pushProject: {
    apiKey: '',
    authDomain: '',
    databaseURL: '',
    projectId: '',
    storageBucket: '',
    messagingSenderId: '',
    appId: '',
    vapidKey: '',
  },
};
