import { createElement } from 'react';
import { menuIconOf } from './iconsByRoute';

/** The picture of an entry. */
export const MenuIcon = ({ route }: { route: string }) => createElement(menuIconOf(route));
