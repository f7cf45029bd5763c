import { parse, SvgAst, type XmlAST } from 'react-native-svg';

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'" };
/** Phones draw texts by other rules: their outline comes over them, and their height has another name. */
function asHere(one: XmlAST): XmlAST {
  if (one.tag === 'text') {
    const { dominantBaseline, stroke: _outline, ...props } = one.props;
    one.props = { ...props, alignmentBaseline: dominantBaseline };
  }
  one.children = one.children
    .filter((below) => typeof below === 'string' || below.tag !== 'style')
    .map((below) =>
      typeof below === 'string'
        ? below.replace(/&(\w+|#39);/g, (all, name: string) => signs[name] ?? all)
        : asHere(below),
    );
  return one;
}
/**
 * What a page within the app has drawn, for a picture of the screen: phones leave the page itself white there, wherever
 * it is out of sight. Browsers have it in the same page.
 */
export const Drawing: ((props: { svg: string }) => React.ReactNode) | undefined = ({ svg }) => (
  <SvgAst ast={parse(svg, asHere)} />
);
