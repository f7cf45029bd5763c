/** Phones draw the stack of screens themselves, with their own movements. */
export { createNativeStackNavigator as createScreenStack } from '@react-navigation/native-stack';
